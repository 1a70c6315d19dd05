#include "rummy/picker/RummyPickerController.h"

#include "cardGames/comm/CommManagerJava.h"
#include "cardGames/goods/ReceivedGoods.h"
#include "common/marketing/IMSController.h"
#include "features/picker/PickerScreen.h"
#include "foundation/DateUtils.h"
#include "rummy/featureHost/FeatureTables.h"
#include "rummy/featureHost/GoodsFlights.h"
#include "rummy/featureHost/HostedFeature.h"
#include "rummy/featureHost/RummyAdapter.h"

namespace rummy {

RummyPickerController::RummyPickerController()
    : m_picker(RummyAdapter::Instance()->All(), CommManagerJava::Instance()->Rest_Client().APIServerUrl())
{
    ClaimInstance();
    const auto model = m_picker.Model();
    model->onPlanChanged.Add(this, [this] { OnData.Raise(); });
    model->onPicksAmountChanged.Add(this, [this] { OnData.Raise(); });
    m_picker.onClosePrompt.Add(this, [] {
        if (const auto marketing = IMSController::Instance()) // the program may be ending
            marketing->TriggerEvent(IMSController::EVENT_PICKER_CLOSED, false);
    });
    ReceivedGoods::Added.Add(this, [this](const IMSGoodsList& goods) {
        for (const auto& entry : goods.m_pickers)
            AddPickers(entry.Amount);
    });
    HostedFeature::All.Add(this, "Picker",
                           {.controller = &m_picker,
                            .goodsExchangeReceived = {this, &RummyPickerController::GoodsExchangeReceived},
                            .counterOf = [this](GoodsListType kind) { return CounterOf(kind); },
                            .gemStore = 4});
}

int64_t RummyPickerController::remainingSeconds() const
{
    return IsActive() ? Model().activePlan->dates.endDate - DateUtils::UnixTimestamp() : 0;
}

void RummyPickerController::AddPickers(int64_t pickers)
{
    if (IsActive())
        m_picker.Model()->SetPickers(Model().pickersAmount + int(pickers));
}

Ref<SceneObject> RummyPickerController::CounterOf(GoodsListType kind)
{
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
    LastGamePickerRewards += pickers;
    AddPickers(pickers);
}

const features::TableConfigData* RummyPickerController::IsGameActive(const RummySitAndGoMatch& match) const
{
    return IsActive() ? FindTableConfig(Model().tableConfigs, match) : nullptr;
}

// --- the screen

void RummyPickerController::OpenPickerPopup()
{
    if (IsActive())
        m_picker.OpenPopup(features::TollgrovePopupAddMode::ShowImmediatelyAndRemoveOther);
}

}
