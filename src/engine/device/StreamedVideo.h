#pragma once

#include "engine/core/Event.h"
#include "engine/device/StandIn.h"
#include "engine/scene/Instance.h"

#include <string>

namespace engine::device {

// The player of a video hosting service. It holds one video at a time, which waits for Play.
class StreamedVideo : public Owner, public SingleInstance<StreamedVideo> {
public:
    Event<> Started; // the first frame is on the screen
    Event<> Ended;

    virtual void SignIn(const std::string& accessToken) = 0;
    virtual void Load(const std::string& address, int heightInPixels) = 0;
    virtual void Play() = 0;
    virtual void Pause() = 0;

protected:
    StreamedVideo() { ClaimInstance(); }
};

// The desktop stand-in, whose videos end as soon as they have started.
class LocalStreamedVideo final : public StreamedVideo, public StandIn {
public:
    void SignIn(const std::string&) override {}
    void Load(const std::string& address, int) override { m_address = address; }
    void Play() override
    {
        m_isPlaying = true;
        Later(this, [this] {
            if (!std::exchange(m_isPlaying, false) || IsFailing())
                return;
            Started.Raise();
            Ended.Raise();
        });
    }
    void Pause() override { m_isPlaying = false; }

    const std::string& Address() const { return m_address; }
    bool IsPlaying() const { return m_isPlaying; }

private:
    std::string m_address;
    bool m_isPlaying = false;
};

}
