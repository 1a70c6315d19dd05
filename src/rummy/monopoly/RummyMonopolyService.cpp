/*
 * Describes the board game to the lobby and manages the life of its controller. OnCreated hands
 * over the description, with the button, the introduction, the openers and the offers. Open then
 * creates the controller if there is none and asks for the plan. The other methods pass requests
 * on to the controller, and do nothing or give an empty answer while it does not exist.
 */
#include "rummy/monopoly/RummyMonopolyService.h"

#include "common/marketing/IMSController.h"
#include "engine/ui/Theme.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

REGISTER_COMPONENT(RummyMonopolyService)

void RummyMonopolyService::OnCreated()
{
    FeatureService::OnCreated();
    // The openers lead back into this class: one opens the screen and waits for other popups, the
    // other shows the explanation and is not told to wait. The item's sprite is read again in
    // MarkOf, so a change here also changes the mark on the tables.
    Describe({.name = "Monopoly",
              .title = "Village Walk",
              .image = "thing/village",
              .service = "board",
              .number = 5,
              .minLevel = {"MonopolyMinLevel", 18},
              .button = {.view = "monopoly/FooterButton",
                         .position = 10,
                         .settings = "monopoly",
                         .goods = {GoodsListType::MonopolyRolls},
                         .clickEvent = "Monopoly_footer_button_clicked",
                         .clickActivity = "MonopolyFooterPressed"},
              .introduction = {.view = "MonopolyLobbyFTUE",
                               .shownFlag = "Monopoly_FTUE_Shown",
                               .offSwitch = "isMonopolyFTUEDisabled"},
              .openers = {{.decision = marketing::Decision::OpenMonopolyPopup,
                           .action = marketing::Action::OpenMonopolyPopup,
                           .open = [this](auto) { OpenScreen(); },
                           .waitsForPopups = true},
                          {.decision = marketing::Decision::OpenMonopolyInfo,
                           .action = marketing::Action::OpenMonopolyInfo,
                           .open = [this](auto) { Explain(); }}},
              .offers = {{.event = IMSController::InsufficientDiceMonopoly},
                         {.event = IMSController::InsufficientGemsMonopoly,
                          .lack = ScreenOffer::Lack::Gems,
                          .leavesScreen = true}},
              .panel = {.view = "monopoly/ItemCounter", .position = 4, .number = 4},
              .mark = {.view = TableMarks::badge, .position = 1},
              .item = {.sprite = "goods/dice", .rowInResults = 4},
              .spendsGems = true});
}

void RummyMonopolyService::Open()
{
    // A repeated call keeps the controller and just asks for the plan again. The listeners are
    // added inside this branch, so a controller gets them once, and before the first request, so
    // that they hear its answer.
    if (!m_controller) {
        m_controller = std::make_unique<RummyMonopolyController>();
        m_controller->OnData.Add(this, [this] { OnData.Raise(); });
        // The controller's own OnData covers the plan and the dice but not the tables, on which
        // MarkOf depends.
        m_controller->Board().Model()->OnTableConfigsChanged.Add(this, [this] { OnData.Raise(); });
    }
    m_controller->InitMonopoly();
}

void RummyMonopolyService::OpenScreen()
{
    if (m_controller)
        m_controller->OpenPopup();
}

void RummyMonopolyService::Explain()
{
    if (m_controller)
        m_controller->OpenInfoPopup();
}

int64_t RummyMonopolyService::RemainingSeconds() const
{
    // IsRunning also makes sure that the controller exists.
    return IsRunning() ? m_controller->RemainingSeconds() : 0;
}

std::optional<TableMark> RummyMonopolyService::MarkOf(const Match& offer) const
{
    // The cast gives null for another kind of match, which then has no mark, just as a table
    // without a configuration.
    const auto* match = dynamic_cast<const RummySitAndGoMatch*>(&offer);
    const auto* table = m_controller && match ? m_controller->IsGameActive(*match) : nullptr;
    if (!table)
        return std::nullopt;
    return TableMark{.icon = ui::Theme::GetSprite(About().item.sprite), .amount = table->itemsFactor};
}

}
