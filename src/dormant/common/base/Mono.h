#pragma once

#include "common/base/SingletonBehaviour.h"
#include "dormant/engine/scene/Ticker.h"

namespace common {

class Ticker final : public engine::Ticker, public SingletonBehaviour<Ticker> {
    COMPONENT(Ticker)

public:
    Ticker();
};

// Gives code that is not a component a callback in each frame:
//
//     Mono::OnEnterFrame(3, callback);
//     if (auto ticker = Mono::Get())
//         ticker->EachFrame.Add(this, &Countdown::Update);
class Mono : public engine::TickerFace<Mono, Ticker> {};

}
