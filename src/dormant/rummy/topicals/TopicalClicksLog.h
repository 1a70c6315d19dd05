#pragma once

namespace rummy {

// Logs for a minute what lies under the player's finger, if the setting "TopicalListenToClicks" says so.
class TopicalClicksLog final : public Component {
    COMPONENT(TopicalClicksLog)

protected:
    void OnCreated() override { m_log = ListenToClicksDebug(); }

private:
    Routine ListenToClicksDebug();

    Routine m_log;
};

}
