#pragma once

#include "cardGames/match/MatchLife.h"
#include "common/goods/IMSGoodsList.h"
#include "features/picker/PickerTester.h"

namespace rummy {

class RummySitAndGoMatch;

// The picker in this game: it has a place among the popups and offers, and matches bring its pickers. It
// exists from the feature's level on.
class RummyPickerController final : public Owner, public SingleInstance<RummyPickerController> {
public:
    static constexpr int randomDrawGin = 16; // the event at the table that brings items

    RummyPickerController();

    void Initialize() { m_picker.RequestPlan(); }
    bool IsActive() const { return Model().IsOn(); }
    int CurrentPicksAmount() const { return Model().CurrentPicksAmount(); }
    int GetNumberOfAwarded() const { return Model().pickerAmountToBeAwarded; }
    int64_t RemainingSeconds() const;

    void OpenPickerPopup();
    void OpenInfo() { m_picker.OpenInfo(); }
    features::picker::TollgrovePickerController& Mine() { return m_picker; }

    Event<> OnData; // the answer of a function above may have changed

    // --- matches
    int inGameItemBalance = 0; // towards the next pickers
    int inGameItemThreshold = 0;
    int WonPickers() const { return *m_wonPickers; }

    void AddWonPickers(int pickers);
    // Returns null for a table that brings no items.
    const features::TableConfigData* IsGameActive(const RummySitAndGoMatch& match) const;

private:
    const features::picker::PickerModel& Model() const { return *m_picker.Model(); }
    void AddPickers(int64_t pickers);
    Ref<SceneObject> CounterOf(GoodsListType kind); // on the open screen, or null
    void GoodsExchangeReceived(const GoodsPointer& goods);

    OfMatch<int> m_wonPickers;
    mutable features::picker::TollgrovePickerController m_picker;
    features::picker::PickerTester m_tester{&m_picker};
};

}
