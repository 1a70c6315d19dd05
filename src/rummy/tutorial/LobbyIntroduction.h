#pragma once

#include "cardGames/lobby/MetaType.h"
#include "rummy/tutorial/Tip.h"

namespace rummy {

// The tip that introduces a feature. It stands above the feature's button in the lobby's footer.
class LobbyIntroduction final : public Tip {
    COMPONENT(LobbyIntroduction)

protected:
    void OnFrame() override;

private:
    MetaType m_feature = MetaType::None; // without one, the tip stays where its template puts it
};

}
