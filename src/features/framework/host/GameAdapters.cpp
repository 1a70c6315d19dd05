/*
 * Answers the host operations that a game has not overridden. Each such fallback logs an error
 * with its own name through ReportMissing and then ends as the caller expects: tasks complete,
 * callbacks that promise views still run, and results are empty, false or a plain substitute. A
 * feature therefore goes on instead of waiting for something that never comes. GameAdapter joins
 * the roles in one component, hands itself out as each of them and looks up content containers by
 * class.
 */
#include "features/framework/host/GameAdapter.h"

#include "features/framework/util/TollgroveLogger.h"

namespace features::framework {

REGISTER_COMPONENT(TollgroveContentContainerBase)
REGISTER_COMPONENT(SharedContentContainer, m_goodView, m_avatarView, m_overlayWrapper)
REGISTER_COMPONENT(GameAdapter, contentContainers)

const TemplatePointer& SharedContentContainer::OverlayWrapper() const
{
    // The null test has to come first, since the second test uses the template. An unset field and
    // a template without the component end in the same error.
    if (!m_overlayWrapper || !m_overlayWrapper->Carries<ITollgrovePopupRef>())
        throw Error("The shared content's overlayWrapper has no component that is an ITollgrovePopupRef");
    return m_overlayWrapper;
}

namespace {

// Logs and returns without throwing, so the fallback that calls it still has to provide its own
// result.
void ReportMissing(std::string_view method)
{
    TollgroveLogger::ErrorFormat("The game's adapter does not implement {0}", method);
}

}

// The callback is neither kept nor run, so with this fallback the player has no way to cancel what
// is loading.
void IPopupGameAdapter::ShowLoading(const Callback<>&)
{
    ReportMissing("ShowLoading");
}

void IPopupGameAdapter::CloseLoading()
{
    ReportMissing("CloseLoading");
}

void IPopupGameAdapter::ShowMessagePopup(const std::string&)
{
    ReportMissing("ShowMessagePopup");
}

void ICommsGameAdapter::RegisterCommand(const std::shared_ptr<Command>&)
{
    ReportMissing("RegisterCommand");
}

void ICommsGameAdapter::SendMessage(const MMessage&)
{
    ReportMissing("SendMessage");
}

// CommandQueueLock calls this and UnlockCommandQueue as a pair, so a host without either logs two
// errors for each lock and holds nothing back.
void ICommsGameAdapter::LockCommandQueue(QueueTypes)
{
    ReportMissing("LockCommandQueue");
}

void ICommsGameAdapter::UnlockCommandQueue(QueueTypes)
{
    ReportMissing("UnlockCommandQueue");
}

void ICommsGameAdapter::OnCommsError(const std::string&)
{
    ReportMissing("OnCommsError");
}

void ICommsGameAdapter::OnSessionTakenOver()
{
    ReportMissing("OnSessionTakenOver");
}

void ISoundsGameAdapter::PlayAudioClip(const engine::sound::ClipPointer&, bool)
{
    ReportMissing("PlayAudioClip");
}

void ISoundsGameAdapter::StopAudioClip(const engine::sound::ClipPointer&)
{
    ReportMissing("StopAudioClip");
}

std::string IGeneralGameAdapter::GetLoginToken()
{
    ReportMissing("GetLoginToken");
    return {};
}

std::string IGeneralGameAdapter::GetSigningKey()
{
    ReportMissing("GetSigningKey");
    return {};
}

std::string IGeneralGameAdapter::GetCdnBasePath()
{
    ReportMissing("GetCdnBasePath");
    return {};
}

// The id is then 0. TollgroveBaseFeature puts the id in front of its storage keys, so all players
// on the device would share the keys that start with "0_".
TollgroveFeatureUserData IGeneralGameAdapter::GetUserData()
{
    ReportMissing("GetUserData");
    return {};
}

void IGeneralGameAdapter::Relogin()
{
    ReportMissing("Relogin");
}

void IGeneralGameAdapter::InitializePlayerAvatar(const Ref<SceneObject>&)
{
    ReportMissing("InitializePlayerAvatar");
}

void IGeneralGameAdapter::ReportEvent(const std::string&, const Json&, std::optional<int>)
{
    ReportMissing("ReportEvent");
}

void IGoodsGameAdapter::PopulateGoods(const TollgroveGoodsList&, const Ref<SceneObject>&,
                                      const CellsCreated& callback, const std::string&)
{
    ReportMissing("PopulateGoods");
    // The callback runs even though there are no views, because callers may count on it having run
    // when this returns. With an empty list, a loop over the cells does nothing.
    if (callback)
        callback({});
}

// The co_return makes this a coroutine that ends normally, so a feature that awaits it continues
// although nothing was credited.
Task<> IGoodsGameAdapter::OnGoodsClaimed(TollgroveGoodsList, Ref<SceneObject>, bool)
{
    ReportMissing("OnGoodsClaimed");
    co_return;
}

foundation::BalanceHold IGoodsGameAdapter::CreditGoods(const TollgroveGoodsList&)
{
    ReportMissing("CreditGoods");
    return {};
}

// The hold is taken by value and goes away with this coroutine, so balances held back by an
// overridden CreditGoods are released without a flight.
Task<> IGoodsGameAdapter::FlyGoods(foundation::BalanceHold, Ref<SceneObject>)
{
    ReportMissing("FlyGoods");
    co_return;
}

void IIMSGameAdapter::TriggerIMSEvent(marketing::Event, bool)
{
    ReportMissing("TriggerIMSEvent");
}

bool IIMSGameAdapter::HasEvent(marketing::Event)
{
    ReportMissing("HasEvent");
    return false;
}

void IIMSGameAdapter::ExecuteActionByLocation(const std::string&)
{
    ReportMissing("ExecuteActionByLocation");
}

Task<> IIMSGameAdapter::PullIMSEvent(marketing::Event, int64_t)
{
    ReportMissing("PullIMSEvent");
    co_return;
}

void IIMSGameAdapter::BuyPackage(const std::string&)
{
    ReportMissing("BuyPackage");
}

// Without a store to ask, the dollar price is shown: "4.99" becomes "$4.99".
std::string IIMSGameAdapter::PriceOf(const std::string&, const std::string& dollars)
{
    ReportMissing("PriceOf");
    return '$' + dollars;
}

std::optional<IMSInteractionZone> IIMSGameAdapter::GetIZone(const std::string&)
{
    ReportMissing("GetIZone");
    return {};
}

bool IAdsGameAdapter::IsRewardedVideoAdAvailable(const std::string&)
{
    ReportMissing("IsRewardedVideoAdAvailable");
    return false;
}

Task<bool> IAdsGameAdapter::PlayRewardedVideoAd(std::string)
{
    ReportMissing("PlayRewardedVideoAd");
    co_return false;
}

GameAdapters GameAdapter::All()
{
    // The order is that of the fields in GameAdapters, not of the base classes. A role added to
    // the struct needs another `this` here, or its Ref stays empty.
    return {this, this, this, this, this, this, this, this};
}

void GameAdapter::OnCreated()
{
    // A later instance, which the policy destroys, must not be carried into the next scene, hence
    // the comparison with Instance().
    if (Instance() == this && !Object()->Parent())
        Object()->KeepAcrossScenes();
}

Task<Ref<TollgroveContentContainerBase>> GameAdapter::FindContentContainer(const engine::ClassInfo& type)
{
    // Derived classes fit too, so the order of the list decides when several containers do. Empty
    // entries are skipped.
    for (const auto& container : contentContainers)
        if (container && container->Class().IsA(*type.type))
            co_return container;
    co_return nullptr;
}

}
