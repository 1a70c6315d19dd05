#include "rummy/featureHost/RummyAdapter.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/popups/CardGamesPopupManager.h"
#include "common/base/Deployment.h"
#include "common/base/Log.h"
#include "common/comm/CommManager.h"
#include "common/content/RemoteAssetManager.h"
#include "common/services/SoundsController.h"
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
    ~OverlayAnswer()
    {
        if (!m_answer.IsSettled())
            m_answer.Set(nullptr);
    }
    OverlayAnswer(const OverlayAnswer&) = delete;

    void Set(const Overlay& overlay) const { m_answer.Set(overlay); }

private:
    Completion<Overlay> m_answer;
};

Completion<Overlay> QueueOverlay(const TemplatePointer& wrapper, const TemplatePointer& content, AddMode mode)
{
    const Completion<Overlay> shown;
    const auto answer = std::make_shared<OverlayAnswer>(shown); // belongs to the request
    const auto fill = [content, answer](const Ref<SceneObject>& popup) {
        ReportActivity("BingoOrMonopolyOpened");
        const auto overlay = popup->Get<ITollgrovePopupRef>();
        overlay->AddContent(content);
        answer->Set(overlay);
    };
    PopupManager::Instance()->AddPopupToQueue(wrapper, mode, {}, false, fill);
    return shown;
}

}

// --- popups

AddMode RummyAdapter::AddModeFromTollgrovePopupAddMode(TollgrovePopupAddMode addMode)
{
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
    const auto shared = co_await GetContentContainer<features::SharedContentContainer>();
    if (!shared)
        co_return nullptr;
    const auto shown =
        QueueOverlay(shared->OverlayWrapper(), content, AddModeFromTollgrovePopupAddMode(addMode));
    co_return co_await shown;
}

void RummyAdapter::ShowLoading()
{
    if (m_loadings++ == 0)
        CardGamesPopupManager::Instance()->ShowLoadingAssetPopup({}, AddMode::DontShowIfPopupShown);
}

void RummyAdapter::CloseLoading()
{
    if (--m_loadings == 0)
        PopupManager::Instance()->CloseLoading(false);
}

void RummyAdapter::ShowMessagePopup(const std::string& message)
{
    PopupManager::Instance()->ShowMessagePopup(message, AddMode::ShowAndKeepVisible);
}

// --- the player and the servers

std::string RummyAdapter::GetLoginToken()
{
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
    return player ? features::TollgroveFeatureUserData{.ID = player->m_user_id, .Level = player->GetLevel()}
                  : features::TollgroveFeatureUserData();
}

void RummyAdapter::Relogin()
{
    PopupManager::Instance()->HidePopup();
    LobbyController::Instance()->LoginAfterSessionTimeoutFromGameScene();
}

void RummyAdapter::OnCommsError(const std::string& error)
{
    // This is how a server says that the feature has no season at the moment.
    if (error.find("'Plan Does Not Exist'") != std::string::npos)
        Log(error);
    else
        LogError(error);
}

void RummyAdapter::OnOutcomeUnknown()
{
    CommManager::Instance()->Rest_Client().OutcomeUnknown.Raise();
}

// --- sounds

void RummyAdapter::PlayAudioClip(const engine::sound::ClipPointer& audioClip, bool loop)
{
    SoundsController::Instance()->PlayClip(audioClip, loop, 1);
}

void RummyAdapter::StopAudioClip(const engine::sound::ClipPointer& audioClip)
{
    SoundsController::Instance()->StopSfxClip(audioClip);
}

// --- the features' views

Task<Ref<TollgroveContentContainerBase>> RummyAdapter::FindContentContainer(const engine::ClassInfo& type)
{
    const auto known = co_await GameAdapter::FindContentContainer(type);
    const auto view = known ? nullptr : FindView(type.shortName);
    if (!view)
        co_return known;
    contentContainers.push_back(view->MakeHidden(Object())->Get<TollgroveContentContainerBase>());
    co_return contentContainers.back();
}

}
