#pragma once

#include "common/popups/PopupBase.h"

namespace cardGames {

// A popup with a list, as high as the list needs. Its template has the height for the most rows that are seen
// at once. A longer list scrolls.
class RowsPopup : public PopupBase {
    COMPONENT(RowsPopup)

protected:
    void OnCreated() override;
    void ClearRows();
    void FitHeight(int rows);

    Ref<SceneObject> m_rows;

private:
    float m_heightOfRow = 0;
    int m_mostRows = 0;
    float m_fullHeight = 0;
};

}
