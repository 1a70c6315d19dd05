#pragma once

namespace qa {

// Shows its object only while the testers' tools may be used. Every button that opens one of them has it.
class TestersOnly final : public Component {
    COMPONENT(TestersOnly)

protected:
    void OnCreated() override;

private:
    void Update();
};

}
