#pragma once

#include "engine/WorldTest.h"
#include "engine/data/Json.h"
#include "engine/render/Window.h"
#include "engine/ui/ScenePainter.h"
#include "rummy/marketing/RummyIMSController.h"
#include "rummy/models/RummyModelManager.h"
#include "rummy/services/RummyStateController.h"

// Fuzzes the code that reads outside input. Each target gets a few thousand corrupted copies of a valid
// sample, the same in each run. For a longer run with other inputs:
//
//     FUZZ_SECONDS=300 build/test/tests/fuzzTests --gtest_filter=*Login*
//
// An input that causes a failure is printed, and should get a test of its own.
//
// The replies of a feature have a file of their own, such as PiggyReplies.cpp.

struct Target {
    const char* name;
    std::string sample;
    std::function<void(const std::string&)> read;
    bool mayRefuse = true; // with an Error; otherwise it must accept anything
    int rounds = 2000;
    bool hasChecksum = false; // so nearly every corrupted copy is refused
};

inline void PrintTo(const Target& target, std::ostream* stream)
{
    *stream << target.name;
}

// Input that is not JSON counts as a missing reply.
template <class Parse>
std::function<void(const std::string&)> Reply(Parse parse)
{
    return [=](const std::string& text) { parse(engine::data::Json::TryParse(text)); };
}

class HostileInputTest : public WorldTest, public testing::WithParamInterface<Target> {
protected:
    HostileInputTest()
    {
        engine::console::SetSink([](auto, const std::string&) {});
        engine::SceneObject::Make("Marketing")->Add<rummy::RummyIMSController>();
    }

    engine::render::Window m_window{{"fuzz", 480, 270, false}};
    engine::ui::ScenePainter m_painter{m_window, {}};
    engine::Ref<rummy::RummyModelManager> m_models =
        engine::SceneObject::Make("Models")->Add<rummy::RummyModelManager>();
    engine::Ref<rummy::RummyStateController> m_state =
        engine::SceneObject::Make("State")->Add<rummy::RummyStateController>();
};
