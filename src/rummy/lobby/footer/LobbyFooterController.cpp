/*
 * Keeps the row of feature buttons in the lobby. Each lobby load rebuilds it through Initialize,
 * which walks the features by level, adds the open ones and ends at the first locked one. After
 * that, the features' OnData events go through UpdateTurns to Update, which refreshes, replaces or
 * dismisses a single button. m_activeButtons is the shared record: it also holds buttons that are
 * still playing their exit, and these have the state Inactive. Adding or removing an entry
 * reorders the row and fits its width.
 */
#include "rummy/lobby/footer/LobbyFooterController.h"

#include "cardGames/lobby/LobbyContext.h"
#include "cardGames/rewards/PrizeFlight.h"
#include "common/base/Log.h"
#include "common/services/LocalDataController.h"
#include "engine/scene/Screen.h"
#include "engine/ui/Layout.h"
#include "rummy/lobby/FtueManager.h"
#include "rummy/match/MatchLobby.h"
#include "rummy/services/HostedFeature.h"

namespace rummy {

REGISTER_COMPONENT(LobbyFooterController, m_buttonsContainer, m_ornaments, m_buttonWidth)

namespace {

const std::string footerOrderKey = "footer_order_config";
const std::string centerAlbumKey = "footer_album_centered";
const std::string showClosestWhenInactive = "footer_show_locked_when_inactive";

// The configuration names features by name or by number. One that it leaves out keeps its default.
int OrderOf(const Feature& feature, const Json& configured)
{
    // The name wins over the number, and the number over the default position. For a feature with
    // number 7, a configuration that holds only "7": 2 gives 2.
    const Feature::Description& about = feature.About();
    return configured[about.name].Int(configured[std::to_string(about.number)].Int(about.button.position));
}

// Returns the shelf's features, the lowest minimum level first.
std::vector<Ref<Feature>> FeaturesOfShelf()
{
    auto features = Feature::All();
    std::erase_if(features, [](const Ref<Feature>& feature) {
        return !feature->IsOffered() || feature->About().button.view.empty() ||
               feature->About().button.isInLeftPanel;
    });
    // Initialize stops at the first locked feature, so the order by level makes that the nearest
    // one. The position only decides between equal levels.
    std::ranges::stable_sort(features, {}, [](const Ref<Feature>& feature) {
        return std::pair(feature->MinLevel(), feature->About().button.position);
    });
    return features;
}

// The next feature may be shown locked although it isn't running.
bool ShowsLocked(const Feature& feature)
{
    const auto settings = LocalDataController::Instance();
    const std::string key = feature.About().button.settings + "_footer_locked_when_inactive";
    // A running feature is shown locked whatever the settings say. Otherwise the general setting
    // and the feature's own must both be on, as they are by default.
    return feature.IsRunning() || (settings->GetSettingAsBool(showClosestWhenInactive, true) &&
                                   settings->GetSettingAsBool(key, true));
}

}

void LobbyFooterController::OnCreated()
{
    engine::Screen::OnResized().Add(this, &LobbyFooterController::FitRow);
    if (const auto lobby = MatchLobby::Instance())
        lobby->OnLobbyLoadStarted.Add(this, &LobbyFooterController::Initialize);
}

void LobbyFooterController::Initialize()
{
    // The map is emptied before the buttons are destroyed, so nothing from an earlier player
    // remains, even when nobody is signed in and the function returns early.
    for (const auto& [feature, button] : std::exchange(m_activeButtons, {}))
        button->Object()->Destroy();
    m_ornaments->SetActive(true);
    if (!SignedInPlayer())
        return;

    for (const auto& feature : FeaturesOfShelf()) {
        if (!feature->IsOpenToPlayer()) {
            // The player may reach its level long before its turn.
            if (const auto other = Feature::Find(feature->About().turnsWith);
                other && other->IsOpenToPlayer())
                continue;
            // The loop ends here whether or not the button is made, so the row has at most one
            // locked button.
            if (ShowsLocked(*feature))
                InstantiateButton(feature, LobbyFooterButtonState::Locked);
            break;
        }
        const MetaType& name = feature->About().name;
        // Initialize runs at each lobby load. Removing the handler first keeps one subscription
        // per feature instead of adding another every time.
        feature->OnData.Remove(this, &LobbyFooterController::UpdateTurns, name);
        feature->OnData.Add(this, &LobbyFooterController::UpdateTurns, name);
        Update(name);
    }
}

void LobbyFooterController::UpdateTurns(MetaType name)
{
    const auto feature = Feature::Find(name);
    if (feature && !feature->IsOpenToPlayer())
        return; // It was open to the player who was signed in before.
    // Two features may take turns in one place. The partner is dealt with first, so that its place
    // is free before this feature's own button is updated.
    const auto other = feature ? Feature::Find(feature->About().turnsWith) : nullptr;
    if (other && other->IsOpenToPlayer()) {
        if (LobbyFooterBaseButton::StateOf(*other) == LobbyFooterButtonState::Inactive)
            RemoveButton(other->About().name); // at once, for this one takes its place
        else
            Update(other->About().name);
    }
    Update(name);
}

void LobbyFooterController::Update(MetaType name)
{
    const auto feature = Feature::Find(name);
    // The last player may have been further. Which feature is shown locked is decided when the row is built.
    if (feature && !feature->IsOpenToPlayer())
        return;
    // A feature that can't be found counts as Inactive, so a button left over from it is
    // dismissed.
    const auto state = feature ? LobbyFooterBaseButton::StateOf(*feature) : LobbyFooterButtonState::Inactive;
    const auto shown = m_activeButtons.find(name);
    const bool isShown = shown != m_activeButtons.end();
    if (state == LobbyFooterButtonState::Inactive) {
        if (isShown)
            HandleButtonPlanEnded(name);
    } else if (isShown && shown->second->State() == state) {
        // The same state is redrawn in place, which keeps the button. A different state gets a new
        // button, and so does a feature that starts again while its old button is still leaving,
        // since that one is already Inactive.
        shown->second->Show(state);
    } else {
        InstantiateButton(feature, state);
    }
}

void LobbyFooterController::InstantiateButton(const Ref<Feature>& feature, LobbyFooterButtonState state)
{
    const MetaType& name = feature->About().name;
    Log("The shelf gets the button " + name);
    RemoveButton(name); // one that is still leaving
    const auto button = LobbyFooterBaseButton::Make(feature, m_buttonsContainer);
    button->Show(state);
    m_activeButtons[name] = button;
    // Prizes of these kinds fly to the counter on top if there is one, and otherwise to this
    // button. The target is looked up when it is asked for, by name, so a button that has been
    // replaced since isn't held on to.
    for (const GoodsListType kind : feature->About().button.goods)
        PrizeFlight::places.Add(this, kind, [this, kind, name] {
            const auto counter = HostedFeature::CounterOnTop(kind);
            return counter ? counter : ButtonOf(name);
        });
    button->ButtonPlanEnded.Add(this, &LobbyFooterController::HandleButtonPlanEnded, name);
    RepositionButtons();
    // Only an active button is queued for its introduction; locked and announced ones can't be
    // pressed.
    if (state == LobbyFooterButtonState::Active)
        FtueManager::Instance()->AddFtueToQueue(name, button->Get<ui::Button>());
}

// The button leaves, and comes back when the feature announces that it runs.
void LobbyFooterController::HandleButtonPlanEnded(MetaType feature)
{
    // The entry must exist, because at() throws for an unknown name. Update checks this before it
    // calls.
    const auto button = m_activeButtons.at(feature);
    if (button->State() != LobbyFooterButtonState::Inactive)
        button->PerformExitAction([this, feature] { RemoveButton(feature); });
}

void LobbyFooterController::RemoveButton(const MetaType& feature)
{
    // The entry leaves the map before the row is arranged, so the remaining buttons are counted
    // without it. An unknown name does nothing.
    if (const auto button = m_activeButtons.extract(feature)) {
        button.mapped()->Object()->Destroy();
        RepositionButtons();
    }
}

void LobbyFooterController::RepositionButtons()
{
    const auto settings = LocalDataController::Instance();
    const Json order = settings->GetSerializedObject(footerOrderKey);
    std::vector<Ref<Feature>> features;
    for (const auto& [name, button] : m_activeButtons)
        if (const auto feature = Feature::Find(name))
            features.push_back(feature);
    std::ranges::stable_sort(features, {},
                             [&](const Ref<Feature>& feature) { return OrderOf(*feature, order); });
    // Moving each button to the end in sorted order leaves the whole row sorted.
    for (const auto& feature : features)
        m_activeButtons[feature->About().name]->Object()->SetLastSibling();

    const int count = int(features.size());
    m_ornaments->SetActive(count == 0);
    // This has to come after the sorting loop, which would move the button away again. With 5
    // buttons the index is 2, the exact middle; with 4 it is 1, just left of it.
    if (settings->GetSettingAsBool(centerAlbumKey, true))
        for (const auto& feature : features)
            if (feature->About().button.isInMiddle)
                m_activeButtons[feature->About().name]->Object()->SetSiblingIndex((count - 1) / 2);
    FitRow();
}

// The buttons share the row's width, and move closer together when the shelf is full.
void LobbyFooterController::FitRow()
{
    // If a button were 100 wide, 4 buttons in a row of 500 would take 400, and 6 would be held to
    // 500 instead of 600. It runs again when the screen is resized, because the row's own width
    // may change.
    const float wanted = m_buttonWidth * float(m_activeButtons.size());
    m_buttonsContainer->SetWidth(std::min(wanted, Object()->Width()));
    ui::Layout::Update(*m_buttonsContainer);
}

Vector3 LobbyFooterController::GetButtonPosition(const MetaType& metaType) const
{
    // Without a button the result is a default Vector3, which a caller can't tell from a real
    // position there.
    const auto button = ButtonOf(metaType);
    return button ? button->Position() : Vector3{};
}

Ref<SceneObject> LobbyFooterController::ButtonOf(const MetaType& feature) const
{
    // A button that is playing its exit is still found here, until RemoveButton takes it out.
    const auto found = m_activeButtons.find(feature);
    return found == m_activeButtons.end() ? nullptr : found->second->Object();
}

}
