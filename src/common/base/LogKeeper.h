#pragma once

#include "common/base/Log.h"
#include "engine/scene/Instance.h"

namespace common {

// Keeps what is written through Log.h. Without one it goes to the console.
class LogKeeper : public SingleInstance<LogKeeper, engine::InstancePolicy::FirstStays> {
public:
    virtual void AddToLog(std::string_view data, LogLevel logLevel, Module module) = 0;
};

}
