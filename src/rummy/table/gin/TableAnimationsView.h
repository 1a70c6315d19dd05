#pragma once

#include "rummy/table/BaseTableAnimationView.h"

namespace rummy {

// The gestures of gin: tap or drag the stock or the pile to take a card, drag a card out of the hand or tap
// it twice to discard it, and drag the stock's card onto the pile to do both at once.
class TableAnimationsView final : public BaseTableAnimationView, public SingleInstance<TableAnimationsView> {
    COMPONENT(TableAnimationsView)

public:
    void HandlePress(const Pointer& event) override;
    void HandleDragStart(const Pointer& event) override;
    void HandleDrag(const Pointer& event) override;
    void HandleDragEnd(const Pointer& event) override;

    void HideAndDestroyToRefresh(bool hideAndDestroyEverything) override;
    void HandleEndRoundReconnect() override;
    void PressKnockFromTutorial(const Ref<SceneObject>& button) override;

protected:
    void Tap(const Pointer& event) override;

private:
    void EnterArea(DragArea area);
    void DropStockCard();
    void DropHandCard();
};

}
