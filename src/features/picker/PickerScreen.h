// The parts of the screen that the controller waits for. Each task ends when its animation has ended, also if
// the part is hidden meanwhile. A part that is destroyed cancels it.
#pragma once

#include "features/picker/PickerModel.h"

namespace features::picker {

// The board with the boxes.
class IBoxesContainer {
public:
    virtual ~IBoxesContainer() = default;
    // Breaks a box and shows what it held. A gem flies to the first empty socket of its mini jackpot; the
    // model has the former counts until then.
    virtual Task<> OnBoxBreakAsync(int index, PickerPrize content) = 0;
};

class IMiniJackpotGroup {
public:
    virtual ~IMiniJackpotGroup() = default;
    // The model has the new count, and after a prize that of the next filling. The prize is empty unless the
    // gems have filled the mini jackpot.
    virtual Task<> CollectionRoutine(int index, int gems, PickerPrize prize) = 0;
};

// The screens on which the player takes the prize of a tier, or of the plan. They deliver it and close.
class ITierCollector {
public:
    virtual ~ITierCollector() = default;
    virtual Task<> CollectionRoutine(PickerPrize prize) = 0;
};
class IPlanCollector {
public:
    virtual ~IPlanCollector() = default;
    virtual Task<> CollectionRoutine(PickerPrize prize) = 0;
};

// The curtain between two boards. The lounge opens it again when the next board has come.
class IIntermissionScreen {
public:
    virtual ~IIntermissionScreen() = default;
    virtual Task<> TurnOn() = 0;
    virtual Task<> TurnOff() = 0;
};

// The counter of the player's pickers.
class IPickerCounter {
public:
    virtual ~IPickerCounter() = default;
    virtual Ref<SceneObject> PickerIcon() const = 0;     // to which those fly that the player has bought
    virtual Task<> Catch(int pickers, Vector3 from) = 0; // flies them to itself, if it is in sight
};

}
