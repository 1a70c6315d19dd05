#pragma once

#include "rummy/table/BaseTableContentsView.h"

namespace rummy {

class ButtonsSpinView;

// The surroundings of the Rummy 51 table, where the sort button shares its place with the hunt button.
class TableContentsViewRummy51 final : public BaseTableContentsView {
    COMPONENT(TableContentsViewRummy51)

public:
    void ResetSortButton() override;
    Ref<SceneObject> GetSortButton() const override;
    const Ref<ButtonsSpinView>& GetButtonsSpinView() const { return m_buttonSpinView; }

    int playerContractValue = 0; // the points that the player has laid towards the opening contract

private:
    Ref<ButtonsSpinView> m_buttonSpinView;
};

}
