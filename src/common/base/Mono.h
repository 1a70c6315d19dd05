#pragma once

#include "common/base/SingletonBehaviour.h"
#include "engine/core/Ticker.h"

namespace common {

class Ticker final : public engine::Ticker, public SingletonBehaviour<Ticker> {
    COMPONENT(Ticker)

public:
    Ticker();
};

// The game's way to work in each frame without being a component:
//
//     Mono::OnEnterFrame(3, callback);
//     if (auto ticker = Mono::Get())
//         ticker->EachFrame.Add(this, &Countdown::Update);
class Mono : public engine::TickerFace<Mono, Ticker> {};

}
