#pragma once

namespace rummy {

// Says on its label how a player who has too few coins for a table can go on without buying any.
class PlayOnHint final : public Component {
    COMPONENT(PlayOnHint)

protected:
    void OnEnabled() override;
};

}
