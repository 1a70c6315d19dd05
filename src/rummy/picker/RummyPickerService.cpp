/*
 * Gives the picker its places in the lobby and owns its controller. The description from OnCreated
 * tells the lobby how the feature can be reached and shown, and its openers call back into this
 * class. Open must have run before the screen or the explanation can appear; until then these
 * requests are ignored. Changes in the controller and in its tables are both passed on as the
 * service's own OnData.
 */
#include "rummy/picker/RummyPickerService.h"

#include "common/marketing/IMSController.h"
#include "engine/ui/Theme.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

REGISTER_COMPONENT(RummyPickerService)

void RummyPickerService::OnCreated()
{
    FeatureService::OnCreated();
    // Both openers ignore their argument. Only the one for the screen waits for popups. The sprite
    // of the item serves the table marks as well, through MarkOf.
    Describe({.name = "Picker",
              .title = "Slate Mine",
              .image = "thing/mine",
              .service = "picker",
              .number = 7,
              .minLevel = {"MinPickerLevel", 15},
              .button = {.view = "picker/FooterButton",
                         .position = 8,
                         .settings = "picker",
                         .goods = {GoodsListType::Picker},
                         .clickEvent = "Picker_footer_button_clicked",
                         .clickActivity = "PickerFooterPressed"},
              .introduction = {.view = "PickerLobbyFTUE",
                               .shownFlag = "Picker_FTUE_Shown",
                               .offSwitch = "isPickerFTUEDisabled"},
              .openers = {{.decision = marketing::Decision::OpenPicker,
                           .action = marketing::Action::OpenPicker,
                           .open = [this](auto) { OpenScreen(); },
                           .waitsForPopups = true},
                          {.decision = marketing::Decision::OpenPickerInfo,
                           .action = marketing::Action::OpenPickerInfo,
                           .open = [this](auto) { Explain(); }}},
              .offers = {{.event = IMSController::InsufficientPickersPicker}},
              .panel = {.view = "picker/ItemCounter", .position = 5, .number = 5},
              .mark = {.view = TableMarks::badge, .position = 4},
              .item = {.sprite = "goods/hammer", .rowInResults = 5},
              .spendsGems = true});
}

void RummyPickerService::Open()
{
    // The controller is created once and connected at once, so later calls add no second set of
    // listeners and only request the plan anew.
    if (!m_controller) {
        m_controller = std::make_unique<RummyPickerController>();
        m_controller->OnData.Add(this, [this] { OnData.Raise(); });
        // Heard directly from the model, because the controller raises its OnData for the plan and
        // the picks alone.
        m_controller->Mine().Model()->OnTableConfigsChanged.Add(this, [this] { OnData.Raise(); });
    }
    m_controller->Initialize();
}

void RummyPickerService::OpenScreen()
{
    if (m_controller)
        m_controller->OpenPickerPopup();
}

void RummyPickerService::Explain()
{
    if (m_controller)
        m_controller->OpenInfo();
}

int64_t RummyPickerService::RemainingSeconds() const
{
    // While the feature is not running the answer is 0 and the controller, which may be null, is
    // not touched.
    return IsRunning() ? m_controller->RemainingSeconds() : 0;
}

std::optional<TableMark> RummyPickerService::MarkOf(const Match& offer) const
{
    const auto* match = dynamic_cast<const RummySitAndGoMatch*>(&offer);
    // Needs a controller, a match of the right kind and a table with a configuration. If one is
    // missing, the table gets no mark.
    const auto* table = m_controller && match ? m_controller->IsGameActive(*match) : nullptr;
    if (!table)
        return std::nullopt;
    // The amount on the mark is the table's factor for items: a factor of 3 gives a mark with 3.
    return TableMark{.icon = ui::Theme::GetSprite(About().item.sprite), .amount = table->itemsFactor};
}

}
