#pragma once

#include "features/framework/views/BaseCheatsView.h"

namespace rummy {

// Lets testers change their race on the server.
class RaceCheatsView final : public features::BaseCheatsView {
    COMPONENT(RaceCheatsView)

public:
    void OnClose() { Object()->Destroy(); }

protected:
    void OnCreated() override;
};

}
