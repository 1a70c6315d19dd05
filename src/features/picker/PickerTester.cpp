/*
 * Runs the testers' operations on the picker. The table offers them by name, and the cheats window
 * calls the same methods through the single instance. Changes to the server's data go through the
 * controller's Cheat, which requests the progress after a success, so nothing is written to the
 * model here.
 */
#include "features/picker/PickerTester.h"

#include "features/framework/util/CheatClass.h"

namespace features::picker {

namespace {

// The names in the inner braces are the method's parameters, in their order.
const CheatClass
    pickerCheats("Picker", {{"OpenPopup", &PickerTester::OpenPopup},
                            {"GetPlan", &PickerTester::GetPlan},
                            {"GetProgress", &PickerTester::GetProgress},
                            {"PurgePickerPlan", &PickerTester::PurgePickerPlan},
                            {"SetPickersBalance", &PickerTester::SetPickersBalance, {"balance"}},
                            {"SetTier", &PickerTester::SetTier, {"tier"}},
                            {"SetMiniJackpotItems", &PickerTester::SetMiniJackpotItems, {"type", "amount"}},
                            {"FillBar", &PickerTester::FillBar},
                            {"ResetLocalFtue", &PickerTester::ResetLocalFtue},
                            {"ResetMultiplierFtue", &PickerTester::ResetMultiplierFtue}});

}

PickerTester::PickerTester(const Ref<TollgrovePickerController>& controller) : m_controller(controller)
{
    // From here on PickerTester::Instance gives this tester to the cheats window.
    ClaimInstance();
}

Json PickerTester::WithPlan() const
{
    const auto& plan = m_controller->Model()->activePlan;
    // Without a plan the id 1 is sent, so a cheat can also go out before a plan is known.
    return Json::Object({{"pId", plan ? plan->id : 1}});
}

void PickerTester::PurgePickerPlan()
{
    m_controller->Cheat("purgeUserPlan", WithPlan());
}

void PickerTester::SetPickersBalance(int balance)
{
    m_controller->Cheat("setPickersBalance", WithPlan().Set("quy", balance));
}

void PickerTester::SetTier(int tier)
{
    // The only command here that goes without the plan's id.
    m_controller->Cheat("setTier", Json::Object({{"tOId", tier}}));
}

void PickerTester::SetMiniJackpotItems(int type, int amount)
{
    m_controller->Cheat("setMiniJackpotItems", WithPlan().Set("mjTe", type).Set("quy", amount));
}

void PickerTester::FillBar()
{
    m_controller->Cheat("fillupInGameItemsBar", WithPlan());
}

void PickerTester::ResetMultiplierFtue()
{
    const auto feature = m_controller->BaseFeature();
    // The count runs from the moment the hint was shown, so both values are reset together.
    feature->SaveIntValue(PickerModel::multiplierFtueCount, 0);
    feature->SaveKeyValue(PickerModel::multiplierFtueSeen, false);
}

}
