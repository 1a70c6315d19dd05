#pragma once

#include "common/popups/ToastManager.h"

namespace rummy {

// The toasts of the card table.
class RummyToastManager final : public ToastManager {
    COMPONENT(RummyToastManager)

public:
    static Ref<RummyToastManager> Instance() { return ToastManager::Instance().As<RummyToastManager>(); }
};

}
