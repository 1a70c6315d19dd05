/*
 * Answers the lobby's questions about the picker from the controller it owns. While there is no
 * controller, the inline queries report nothing to show: not running, a badge of 0, no prize and 0
 * items won.
 */
#pragma once

#include "cardGames/lobby/FeatureService.h"
#include "rummy/picker/RummyPickerController.h"

namespace rummy {

// Gives the picker its places in the lobby and among the offers, and creates its controller.
class RummyPickerService final : public FeatureService, public SingleInstance<RummyPickerService> {
    COMPONENT(RummyPickerService)

public:
    bool IsRunning() const override { return m_controller && m_controller->IsActive(); }
    void OpenScreen() override;
    int64_t RemainingSeconds() const override;
    int Badge() const override { return m_controller ? m_controller->CurrentPicksAmount() : 0; }
    bool HasPrize() const override { return m_controller && m_controller->Mine().Model()->HasPrize(); }
    std::optional<TableMark> MarkOf(const Match& offer) const override;
    int ItemsWon() const override { return m_controller ? m_controller->WonPickers() : 0; }

protected:
    void OnCreated() override;
    void Open() override;
    // After this the inline queries fall back to their answers for a missing controller.
    void Reset() override { m_controller.reset(); }

private:
    void Explain();

    // Null until it is set, and null again after Reset(), so the inline queries test it before
    // use.
    std::unique_ptr<RummyPickerController> m_controller;
};

}
