/*
 * Gives the card table its own type of toast manager; Instance() is the common manager's instance,
 * cast to this type.
 */
#pragma once

#include "common/controllers/ToastManager.h"

namespace rummy::controllers {

// The toasts of the card table.
class RummyToastManager final : public common::controllers::ToastManager {
    COMPONENT(RummyToastManager)

public:
    static engine::Ref<RummyToastManager> Instance()
    {
        return ToastManager::Instance().As<RummyToastManager>();
    }
};

}
