/*
 * Gives testers a thin layer over one controller, which it holds as long as it lives. Plain
 * operations forward directly to the controller, and those that build a request or change several
 * stored values lie in the source file.
 */
#pragma once

#include "features/picker/TollgrovePickerController.h"

namespace features::picker {

// The operations that testers can run on their mine.
class PickerTester final : public Owner, public SingleInstance<PickerTester> {
public:
    explicit PickerTester(const Ref<TollgrovePickerController>& controller);

    const PickerModel& Model() const { return *m_controller->Model(); }

    void OpenPopup() { m_controller->OpenPopup(); }
    void GetPlan() { m_controller->RequestPlan(); }
    void GetProgress() { m_controller->RequestProgress(); }
    void PurgePickerPlan();
    void SetPickersBalance(int balance);
    void SetTier(int tier);
    void SetMiniJackpotItems(int type, int amount);
    void FillBar();
    void ResetLocalFtue() { m_controller->SetFtueValue(false); }
    void ResetMultiplierFtue();

private:
    // Starts a request's body with the plan's id. The commands add their own fields to it.
    Json WithPlan() const;

    Ref<TollgrovePickerController> m_controller;
};

}
