#pragma once

namespace rummy {

// Plays the audio source beside it in its first frame, at the effects volume that was last set on this
// device.
class VantrellIntroListener final : public Component {
    COMPONENT(VantrellIntroListener)

protected:
    void OnFirstFrame() override;
};

}
