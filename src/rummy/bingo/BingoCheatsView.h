#pragma once

#include "features/framework/views/BaseCheatsView.h"

namespace rummy {

// Lets testers change their bingo on the server, and draw the balls that they choose.
class BingoCheatsView final : public features::BaseCheatsView {
    COMPONENT(BingoCheatsView)

public:
    void OnCloseButtonClicked() { Object()->SetActive(false); }

protected:
    void OnCreated() override;
};

}
