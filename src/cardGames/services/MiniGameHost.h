#pragma once

#include "engine/scene/Instance.h"

namespace cardGames {

// The mini game as the rest of the program sees it: a popup that the player leaves for the store, and finds
// open again afterwards. Its controller derives from this.
class MiniGameHost : public Owner, public SingleInstance<MiniGameHost> {
public:
    virtual bool IsOpen() const = 0;
    virtual void OpenMiniGame() = 0;
    virtual void CloseMiniGame() = 0;
    virtual bool AreTicketsFull() const = 0; // The player can hold no more of them.
    // Reopens the mini game as soon as the last popup has closed. Until then its closing raises no marketing
    // event.
    void ReopenAfterPopups();

    bool triggerCloseEventOnClose = true;

private:
    void Reopen();
};

}
