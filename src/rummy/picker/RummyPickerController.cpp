/*
 * Ties the picker to received goods, to the running match and to the marketing events. Changes of
 * the plan and of the picks are passed on as OnData, and pickers from goods or from a match end up
 * in the same model. While the plan is off no time remains, no pickers are added to the model and
 * the screen does not open.
 */
#include "rummy/picker/RummyPickerController.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/goods/ReceivedGoods.h"
#include "common/marketing/IMSController.h"
#include "features/picker/PickerScreen.h"
#include "foundation/DateUtils.h"
#include "rummy/featureHost/FeatureTables.h"
#include "rummy/featureHost/GoodsFlights.h"
#include "rummy/featureHost/RummyAdapter.h"
#include "rummy/services/HostedFeature.h"

namespace rummy {

RummyPickerController::RummyPickerController()
    : m_picker(RummyAdapter::Instance()->All(), CommManagerJava::Instance()->GetRestClient().APIServerUrl())
{
    ClaimInstance();
    const auto model = m_picker.Model();
    model->OnPlanChanged.Add(this, [this] { OnData.Raise(); });
    model->OnPicksAmountChanged.Add(this, [this] { OnData.Raise(); });
    m_picker.OnClosePrompt.Add(this, [] {
        if (const auto marketing = IMSController::Instance()) // the program may be ending
            marketing->TriggerWhenFree(IMSController::PickerClosed, false);
    });
    ReceivedGoods::Added.Add(this, [this](const IMSGoodsList& goods) {
        for (const auto& entry : goods.pickers)
            AddPickers(entry.amount);
    });
    HostedFeature::all.Add(this, "Picker",
                           {.controller = &m_picker,
                            .goodsExchangeReceived = {this, &RummyPickerController::GoodsExchangeReceived},
                            .counterOf = [this](GoodsListType kind) { return CounterOf(kind); },
                            .gemStore = 4});
}

int64_t RummyPickerController::RemainingSeconds() const
{
    // The check comes first because the active plan is read only while the feature is on.
    return IsActive() ? Model().activePlan->dates.endDate - DateUtils::UnixTimestamp() : 0;
}

void RummyPickerController::AddPickers(int64_t pickers)
{
    // SetPickers takes a total, so the increase is added to the present amount: 4 and 2 make 6.
    if (IsActive())
        m_picker.Model()->SetPickers(Model().pickersAmount + int(pickers));
}

Ref<SceneObject> RummyPickerController::CounterOf(GoodsListType kind)
{
    // The counter is sought by its interface, on the open screen only. Another kind of goods, a
    // closed screen or a screen without such a counter all give null.
    const auto counter = kind == GoodsListType::Picker && m_picker.IsOpen()
                             ? m_picker.GetSubView<features::picker::IPickerCounter>()
                             : nullptr;
    return counter ? counter->PickerIcon() : nullptr;
}

void RummyPickerController::GoodsExchangeReceived(const GoodsPointer& goods)
{
    GoodsFlights::ShowItemComet({}, *goods, CounterOf(GoodsListType::Picker));
}

// --- matches

void RummyPickerController::AddWonPickers(int pickers)
{
    *m_wonPickers += pickers;
    // The match's count has already grown, whether or not the plan is on; only the model's amount
    // depends on that.
    AddPickers(pickers);
}

const features::TableConfigData* RummyPickerController::IsGameActive(const RummySitAndGoMatch& match) const
{
    return IsActive() ? FindTableConfig(Model().tableConfigs, match) : nullptr;
}

// --- the screen

void RummyPickerController::OpenPickerPopup()
{
    // The popup is shown at once and takes the place of others, so nothing may be opened for a
    // plan that is off.
    if (IsActive())
        m_picker.OpenPopup(features::TollgrovePopupAddMode::ShowImmediatelyAndRemoveOther);
}

}
