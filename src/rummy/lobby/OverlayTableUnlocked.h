#pragma once

#include "common/popups/OverlayPopupBase.h"
#include "rummy/models/RummySitAndGoMatch.h"

namespace rummy {

// Announces the tables that a new level has opened, and their rooms. A click anywhere closes it.
class OverlayTableUnlocked final : public OverlayPopupBase {
    COMPONENT(OverlayTableUnlocked)

public:
    static constexpr size_t maxRoomNum = 3;

    // Of more than three tables it shows the dearest.
    void Init(std::vector<std::shared_ptr<RummySitAndGoMatch>> tables);
    void Show(PopupManager* manager) override;
    void ShowItems();

private:
    Ref<SceneObject> m_container;
    Ref<ui::Label> m_title;
    Ref<ui::Label> m_rooms;
    std::vector<std::shared_ptr<RummySitAndGoMatch>> m_singleItems;
};

}
