#pragma once

#include "features/monopoly/TollgroveMonopolyController.h"

namespace features::monopoly {

// The board game's screen. It hands the controller to its parts and to the board, and plays the sound of the
// evening.
class MonopolyLounge final : public BaseLounge<TollgroveMonopolyController> {
    COMPONENT(MonopolyLounge)

public:
    void OnClose() { m_controller->Leave(); }
    void OnInfoClick() { m_controller->OpenInfo(); }

protected:
    void OnCanvasInParentFound() override;
    void OnDestroyed() override;
};

}
