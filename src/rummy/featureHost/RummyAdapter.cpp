/*
 * Implements the services that features ask of their host by passing them on to the game's popups,
 * sounds, balances, marketing and server connection. Work that ends later is bridged from
 * callbacks to tasks: a Completion is captured by the callback, set there, and awaited by the
 * caller. Claimed goods are credited first and flown afterwards, with a BalanceHold carried from
 * one step to the other. Loading popups are shared by all features through a counter, so
 * ShowLoading and CloseLoading must be called in pairs.
 */
#include "rummy/featureHost/RummyAdapter.h"

#include "cardGames/avatars/MAvatarView.h"
#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/LobbyLife.h"
#include "cardGames/marketing/offers/IMSPOPopup.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "cardGames/rewards/Balances.h"
#include "cardGames/rewards/GoodsReceivedPopup.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "cardGames/store/PurchaseController.h"
#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/comm/CommManager.h"
#include "common/comm/ServerNotices.h"
#include "common/content/DynamicFilesLoader.h"
#include "common/content/RemoteAssetManager.h"
#include "common/goods/GoodsListView.h"
#include "common/marketing/IMSController.h"
#include "common/marketing/MarketingCommands.h"
#include "common/services/SoundsController.h"
#include "engine/data/Numbers.h"
#include "features/framework/host/TollgroveFeatureCommand.h"
#include "rummy/featureHost/GoodsCells.h"
#include "rummy/featureHost/GoodsConversion.h"
#include "rummy/featureHost/GoodsFlights.h"
#include "rummy/services/HostedFeature.h"
#include "rummy/startup/LobbyController.h"

namespace rummy {

using features::ITollgrovePopupRef;
using features::TollgroveContentContainerBase;
using features::TollgrovePopupAddMode;
using AddMode = PopupManager::AddMode;

REGISTER_COMPONENT(RummyAdapter)

namespace {

using Overlay = Ref<ITollgrovePopupRef>;

// Answers with null if the popup manager drops the request instead of showing the overlay.
class OverlayAnswer {
public:
    explicit OverlayAnswer(Completion<Overlay> answer) : m_answer(std::move(answer)) {}
    // Runs when the last copy of the request's closure is gone. If the closure was never called,
    // the answer is still open, and without this the task awaiting it in ShowOverlay would never
    // resume.
    ~OverlayAnswer()
    {
        if (!m_answer.IsSettled())
            m_answer.Set(nullptr);
    }
    // A copy that died early would settle the answer with null before the overlay is shown; the
    // closure therefore shares one object.
    OverlayAnswer(const OverlayAnswer&) = delete;

    void Set(const Overlay& overlay) const { m_answer.Set(overlay); }

private:
    Completion<Overlay> m_answer;
};

Completion<Overlay> QueueOverlay(const TemplatePointer& wrapper, const TemplatePointer& content, AddMode mode,
                                 const std::string& activity)
{
    const Completion<Overlay> shown;
    const auto answer = std::make_shared<OverlayAnswer>(shown); // belongs to the request
    // Runs only once the popup is really there, so a dropped request reports no activity. The
    // content is added before the answer is set, so that whoever awaits it gets a filled overlay.
    const auto fill = [content, answer, activity](const Ref<SceneObject>& popup) {
        ReportActivity(activity);
        const auto overlay = popup->Get<ITollgrovePopupRef>();
        overlay->AddContent(content);
        answer->Set(overlay);
    };
    // After this call only the queued closure owns `answer`, as the local pointer goes when the
    // function returns. That ties the null answer to the life of the request.
    PopupManager::Instance()->AddPopupToQueue(wrapper, mode, {}, false, fill);
    return shown;
}

}

// --- popups

AddMode RummyAdapter::AddModeFromTollgrovePopupAddMode(TollgrovePopupAddMode addMode)
{
    // Keeping the other popup and showing over the current one are the same thing to the game. Any
    // mode not listed gives way to a popup that is already shown.
    switch (addMode) {
    case TollgrovePopupAddMode::ShowImmediatelyAndRemoveOther:
        return AddMode::ShowAndRemove;
    case TollgrovePopupAddMode::ShowImmediatelyAndKeepOther:
    case TollgrovePopupAddMode::ShowImmediatelyOverCurrent:
        return AddMode::ShowAndKeep;
    default:
        return AddMode::DontShowIfPopupShown;
    }
}

Task<Ref<ITollgrovePopupRef>> RummyAdapter::ShowOverlay(TemplatePointer content,
                                                        TollgrovePopupAddMode addMode)
{
    // Callers that give no activity of their own are reported under this shared name.
    return ShowOverlay(std::move(content), addMode, "BingoOrMonopolyOpened");
}

Task<Ref<ITollgrovePopupRef>> RummyAdapter::ShowOverlay(TemplatePointer content,
                                                        TollgrovePopupAddMode addMode, std::string activity)
{
    // The parameters are taken by value because the coroutine is suspended here, and references to
    // the caller's objects could dangle by the time it goes on.
    const auto shared = co_await GetContentContainer<features::SharedContentContainer>();
    // Without the shared container there is no wrapper to show the content in, so the caller gets
    // null, as it does for a dropped request.
    if (!shared)
        co_return nullptr;
    const auto shown =
        QueueOverlay(shared->OverlayWrapper(), content, AddModeFromTollgrovePopupAddMode(addMode), activity);
    co_return co_await shown;
}

void RummyAdapter::ShowLoading(const Callback<>& cancelled)
{
    // Every feature's callback is kept, but only the first one opens the popup. With two features
    // loading the count goes 0, 1, 2, and the popup stays until two calls of CloseLoading bring it
    // back to 0.
    m_cancelLoadings.push_back(cancelled);
    if (m_loadings++ == 0)
        CardGamesPopupManager::Instance()->ShowLoadingAssetPopup({this, &RummyAdapter::CancelLoadings},
                                                                 AddMode::DontShowIfPopupShown);
}

void RummyAdapter::CancelLoadings()
{
    // The list is emptied before the calls, so a callback may start or close a loading without
    // changing the vector being walked, and a second cancel does not repeat the calls. The count
    // is left alone: each feature still has to call CloseLoading.
    for (const auto& cancel : std::exchange(m_cancelLoadings, {}))
        cancel();
}

void RummyAdapter::CloseLoading()
{
    if (--m_loadings > 0)
        return;
    m_cancelLoadings.clear();
    if (const auto popups = PopupManager::Instance()) // The game may be ending.
        popups->CloseLoading(false);
}

void RummyAdapter::ShowMessagePopup(const std::string& message)
{
    PopupManager::Instance()->ShowMessagePopup(message, AddMode::ShowAndKeepVisible);
}

// --- the player and the servers

std::string RummyAdapter::GetLoginToken()
{
    // An empty string means that there is no token.
    return CommManager::Instance()->LoginToken().value_or("");
}

std::string RummyAdapter::GetSigningKey()
{
    return Deployment::Current().signingKey;
}

std::string RummyAdapter::GetCdnBasePath()
{
    return RemoteAssetManager::Instance()->CdnBase();
}

features::TollgroveFeatureUserData RummyAdapter::GetUserData()
{
    const auto player = SignedInPlayer();
    // With nobody signed in, the feature gets default user data.
    return player ? features::TollgroveFeatureUserData{.id = player->userId, .level = player->GetLevel()}
                  : features::TollgroveFeatureUserData();
}

void RummyAdapter::Relogin()
{
    PopupManager::Instance()->HidePopup();
    LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
}

void RummyAdapter::InitializePlayerAvatar(const Ref<SceneObject>& playerAvatarObject)
{
    const auto view = playerAvatarObject->GetBelow<MAvatarView>(true);
    const auto player = SignedInPlayer();
    // Without a view or a signed-in player the object is left just as it was.
    if (!view || !player)
        return;
    view->Object()->SetActive(true);
    view->SetAvatarModel(player->GetMAvatar());
    playerAvatarObject->SetLocalPosition({});
    playerAvatarObject->SetLocalScale(1);
}

void RummyAdapter::OnCommsError(const std::string& error)
{
    // This is how a server says that the feature has no season at the moment.
    if (features::SaysThatNoPlanRuns(error))
        Log(error);
    else
        LogError(error);
}

void RummyAdapter::OnSessionTakenOver()
{
    common::ServerNotices::Current().ShowDisconnected(common::Command::Reason::ConnectedFromAnotherDevice);
}

// --- sounds

void RummyAdapter::PlayAudioClip(const engine::sound::ClipPointer& audioClip, bool loop)
{
    // The board game's sounds end with its screen.
    const auto* board = HostedFeature::all.Find("Monopoly");
    // Clips with "monopoly" in their name, in lower case, play only while the board is on top;
    // other clips always play. `board` is tested on its own because a feature that is not
    // registered and an empty screen would both be null and compare equal.
    if (audioClip->Name().find("monopoly") == std::string::npos || (board && HostedFeature::OnTop() == board))
        SoundsController::Instance()->PlayClip(audioClip, loop, 1);
}

void RummyAdapter::StopAudioClip(const engine::sound::ClipPointer& audioClip)
{
    if (const auto sounds = SoundsController::Instance()) // The game may be ending.
        sounds->StopSfxClip(audioClip);
}

// --- goods

void RummyAdapter::PopulateGoods(const features::TollgroveGoodsList& goods, const Ref<SceneObject>& container,
                                 const CellsCreated& callback, const std::string& location)
{
    rummy::PopulateGoods(goods, container, callback, location);
}

Task<> RummyAdapter::OnGoodsClaimed(features::TollgroveGoodsList goods, Ref<SceneObject> parent,
                                    bool playAnimation)
{
    // Crediting comes before any animation and does not depend on it, so the player has the goods
    // even if the flight is skipped.
    const BalanceHold credited = CreditGoods(goods);
    if (playAnimation)
        co_await FlyGoods(credited, parent);
}

BalanceHold RummyAdapter::CreditGoods(const features::TollgroveGoodsList& goods)
{
    IMSGoodsList uncounted = GetImsGoodsFromTollgrove(goods);
    // The feature on top may take out items that it has counted itself, so that they are not
    // credited twice.
    if (const auto* feature = HostedFeature::OnTop(); feature && feature->removeOwnItems)
        feature->removeOwnItems(uncounted);
    Balances::Credit(uncounted);
    // The goods are converted a second time because the first list may have lost items above,
    // while the hold has to cover everything that is going to fly. The hold is taken only after
    // the credit.
    return Balances::HoldBack(GetImsGoodsFromTollgrove(goods));
}

Task<> RummyAdapter::FlyGoods(BalanceHold credited, Ref<SceneObject> parent)
{
    // With no place to fly from, a popup tells of the goods, and the task ends without waiting for
    // it.
    if (!parent) { // The player has left the screen.
        GoodsReceivedPopup::Tell(credited);
        co_return;
    }
    const Completion<> landed;
    // The callback has its own copy of the completion, which shares its state with the one awaited
    // below. The task thus ends when the prize has landed, not when it takes off.
    PrizeFlight::standard.Fly(parent, credited, {this, [landed] { landed.Set(); }});
    co_await landed;
}

void RummyAdapter::ShowAvatarItem(int itemID, const Ref<SceneObject>& parent)
{
    // The goods view takes lists only, so the single item is wrapped in one.
    IMSGoodsList item;
    item.inventoryItems = {itemID};
    GoodsListView::Make(parent)->InitGoodsListView(item, GoodsListView::Options());
}

void RummyAdapter::GetFakeGoodSprite(int goodID, SpriteArrived callback)
{
    // The callback runs before this method returns, so callers must be ready for it at once.
    callback(DynamicFilesLoader::Instance()->GetFakeGoodSprite(goodID));
}

void RummyAdapter::GetCardDeckSkinSprite(const std::string& cardDeckSkinPath, SpriteArrived callback)
{
    const auto assets = RemoteAssetManager::Instance();
    // The path is copied, since the image may arrive after the caller's string is gone. A missing
    // image is logged and still passed on as null, so the caller always learns the outcome once
    // the request is answered.
    const auto arrived = [cardDeckSkinPath, callback = std::move(callback)](const SpritePointer& sprite,
                                                                            bool) {
        if (!sprite)
            Log("Can't find deck image with path: " + cardDeckSkinPath);
        callback(sprite);
    };
    assets->GetImage(assets->CdnBase(), cardDeckSkinPath, this, arrived);
}

// --- marketing

void RummyAdapter::OnCreated()
{
    GameAdapter::OnCreated();
    // The event works as a question: the listener writes its answer into the reference that it is
    // given.
    IMSPOPopup::GemStoreIndexWanted.Add(this, [this](int& index) { index = m_offers.GetGemStoreIndex(); });
    // The counter is looked up at the time of a flight, not now, because the feature on top
    // changes.
    PrizeFlight::places.Add(this, GoodsListType::MiniGameGems,
                            [] { return HostedFeature::CounterOnTop(GoodsListType::MiniGameGems); });
    LobbyLife::SignedIn.Add(this, [this] { // Each login makes another player object.
        // Passing the change on through GemsChanged lets listeners subscribe to the adapter once,
        // whichever player object is current.
        SignedInPlayer()->OnGemBalanceChange.Add(this, [this](int64_t gems) { GemsChanged.Raise(gems); });
    });
}

void RummyAdapter::TriggerIMSEvent(marketing::Event eventID, bool deleteAfterTriggering)
{
    m_offers.TriggerIMSEvent(eventID, deleteAfterTriggering);
}

bool RummyAdapter::HasEvent(marketing::Event eventID)
{
    return IMSController::Instance()->HasEffect(eventID);
}

void RummyAdapter::ExecuteActionByLocation(const std::string& iZoneLocation)
{
    m_offers.ExecuteActionByLocation(iZoneLocation);
}

Task<> RummyAdapter::PullIMSEvent(marketing::Event eventID, int64_t missingAmount)
{
    return PullIMSEvent(eventID, missingAmount, Json::Object());
}

Task<> RummyAdapter::PullIMSEvent(marketing::Event eventID, int64_t missingAmount, Json circumstances)
{
    // The amount travels as text, so 250 is sent as "250", beside whatever circumstances the
    // caller gave.
    circumstances.Set("mSRv", std::to_string(missingAmount));
    const Completion<> answered;
    const auto take = [answered](const std::optional<Json>& reply) {
        if (reply)
            PurchaseController::Instance()->UpdatePurchaser();
        // Set with or without a reply, so a failed request does not leave the caller waiting. Only
        // a reply updates the purchaser.
        answered.Set();
    };
    CommManager::Instance()->SendRequest(
        MarketingCommands::IMSPullRequestOfFeature(int(eventID), std::move(circumstances)).Then(this, take));
    co_await answered;
}

// --- the features' views

Task<Ref<TollgroveContentContainerBase>> RummyAdapter::FindContentContainer(const engine::ClassInfo& type)
{
    // Containers that are already known take precedence, and a view is made only if there is none.
    // If no view has the class's short name either, the result is null.
    const auto known = co_await GameAdapter::FindContentContainer(type);
    const auto view = known ? nullptr : FindView(type.shortName);
    if (!view)
        co_return known;
    // The new view is kept hidden below the adapter's own object and recorded in the list along
    // with the other containers.
    contentContainers.push_back(view->MakeHidden(Object())->Get<TollgroveContentContainerBase>());
    co_return contentContainers.back();
}

}
