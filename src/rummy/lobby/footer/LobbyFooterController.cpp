#include "rummy/lobby/footer/LobbyFooterController.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/lobby/Openers.h"
#include "cardGames/rewards/GoodsFlight.h"
#include "common/services/LocalDataController.h"
#include "engine/ui/Layout.h"
#include "rummy/startup/LobbyController.h"
#include "rummy/tutorial/FtueManager.h"

namespace rummy {

REGISTER_COMPONENT(LobbyFooterController, m_buttonsContainer, m_probesHolder, m_ornaments, m_buttonWidth)

namespace {

const std::string FOOTER_ORDER_KEY = "footer_order_config";
const std::string CENTER_ALBUM_KEY = "footer_album_centered";
const std::string SHOW_CLOSEST_WHEN_INACTIVE = "footer_show_locked_when_inactive";

// Won goods fly to the button of the feature that uses them.
constexpr std::pair<GoodsListType, MetaType> goodsOfFeatures[] = {
    {GoodsListType::Packs, MetaType::Collectibles},
    {GoodsListType::CollectiblesBooster, MetaType::Collectibles},
    {GoodsListType::BingoItems, MetaType::Bingo},
    {GoodsListType::BingoBoosters, MetaType::Bingo},
    {GoodsListType::MonopolyRolls, MetaType::Monopoly},
    {GoodsListType::Picker, MetaType::Picker},
    {GoodsListType::MiniGameTickets, MetaType::MiniGame},
    {GoodsListType::TopicalPoints, MetaType::Topical},
};

// The configuration names features by name or by number. One that it leaves out keeps its default.
int OrderOf(MetaType feature, const Json& configured)
{
    const auto* data = Openers::FooterButtons.Find(feature);
    const int byDefault = data ? data->defaultOrderNumber : 0;
    return configured[engine::NameOf(feature)].Int(configured[std::to_string(int(feature))].Int(byDefault));
}

Ref<LobbyFooterBaseButton> MakeButton(MetaType feature, const Ref<SceneObject>& parent)
{
    const auto* data = Openers::FooterButtons.Find(feature);
    return data ? data->button->Make<LobbyFooterBaseButton>(parent) : nullptr;
}

}

void LobbyFooterController::OnCreated()
{
    for (const auto& [kind, feature] : goodsOfFeatures)
        GoodsFlight::Places.Add(this, kind, [this, feature] { return ButtonOf(feature); });
    if (const auto lobby = LobbyController::Instance()) {
        lobby->OnLobbyLoadStarted.Add(this, &LobbyFooterController::Initialize);
        lobby->OnBackToLobbyPostGame.Add(this, &LobbyFooterController::Initialize);
    }
}

void LobbyFooterController::Initialize()
{
    for (Buttons* buttons : {&m_activeButtons, &m_probes})
        for (const auto& [feature, button] : std::exchange(*buttons, {}))
            button->Object()->Destroy();
    m_ornaments->SetActive(true);
    if (!SignedInPlayer())
        return;

    for (const MetaType feature : MakeProbes()) {
        const auto probe = m_probes.at(feature);
        if (probe->GetMinLevel() <= SignedInLevel()) {
            probe->RegisterOnFeatureActivation([this, feature] { InstantiateButton(feature); });
            continue;
        }
        if (probe->IsFeatureActive() ||
            LocalDataController::Instance()->GetSettingAsBool(SHOW_CLOSEST_WHEN_INACTIVE, true))
            InstantiateButton(feature);
        break;
    }
}

// Returns the footer's features, the lowest minimum level first.
std::vector<MetaType> LobbyFooterController::MakeProbes()
{
    std::vector<MetaType> features = Openers::FooterButtons.Keys();
    std::erase(features, MetaType::BattlePass);
    for (const MetaType feature : features)
        m_probes[feature] = MakeButton(feature, m_probesHolder);
    std::ranges::stable_sort(features, {}, [&](MetaType feature) {
        return std::pair(m_probes[feature]->GetMinLevel(), OrderOf(feature, {}));
    });
    return features;
}

void LobbyFooterController::InstantiateButton(MetaType feature)
{
    RemoveButton(feature); // one that is still leaving
    const auto button = MakeButton(feature, m_buttonsContainer);
    const bool isOpen = button && button->GetMinLevel() <= SignedInLevel();
    if (button)
        button->Initialize(isOpen ? LobbyFooterButtonState::Active : LobbyFooterButtonState::Locked);
    if (!button)
        return;
    m_activeButtons[feature] = button;
    button->ButtonPlanEnded.Add(this, &LobbyFooterController::HandleButtonPlanEnded, feature);
    RepositionButtons();
    if (isOpen)
        FtueManager::Instance()->AddFtueToQueue(feature, button->Get<ui::Button>());
}

void LobbyFooterController::HandleButtonPlanEnded(MetaType feature)
{
    const auto button = m_activeButtons.at(feature);
    button->ButtonPlanEnded.RemoveAllOf(this); // Its countdown and its feature may both report the end.
    button->PerformExitAction([this, feature] { RemoveButton(feature); });
    m_probes.at(feature)->AwaitNextActivation([this, feature] { InstantiateButton(feature); });
}

void LobbyFooterController::RemoveButton(MetaType feature)
{
    if (const auto button = m_activeButtons.extract(feature)) {
        button.mapped()->Object()->Destroy();
        RepositionButtons();
    }
}

void LobbyFooterController::RepositionButtons()
{
    const auto settings = LocalDataController::Instance();
    const Json order = settings->GetSerializedObject(FOOTER_ORDER_KEY);
    std::vector<MetaType> features;
    for (const auto& [feature, button] : m_activeButtons)
        features.push_back(feature);
    std::ranges::stable_sort(features, {}, [&](MetaType feature) { return OrderOf(feature, order); });
    for (const MetaType feature : features)
        m_activeButtons[feature]->Object()->SetLastSibling();

    const int count = int(features.size());
    m_ornaments->SetActive(count == 0);
    const auto album = m_activeButtons.find(MetaType::Collectibles);
    if (album != m_activeButtons.end() && settings->GetSettingAsBool(CENTER_ALBUM_KEY, true))
        album->second->Object()->SetSiblingIndex((count - 1) / 2);

    // The buttons share the row's width, and move closer together when the shelf is full.
    m_buttonsContainer->SetWidth(std::min(m_buttonWidth * float(count), Object()->Width()));
    ui::Layout::Update(*m_buttonsContainer);
}

Vector3 LobbyFooterController::GetButtonPosition(MetaType metaType) const
{
    const auto button = ButtonOf(metaType);
    return button ? button->Position() : Vector3{};
}

Ref<SceneObject> LobbyFooterController::ButtonOf(MetaType feature) const
{
    const auto found = m_activeButtons.find(feature);
    return found == m_activeButtons.end() ? nullptr : found->second->Object();
}

}
