#pragma once

#include "features/framework/host/GameAdapters.h"

namespace features::framework {

// The connection that the features share to hold back the game server's messages. It is that of the feature
// which starts first.
class TollgroveBgFeatureCommander {
public:
    // Every feature calls this when it starts.
    static void Initialize(const Ref<ICommsGameAdapter>& comms);
    static std::shared_ptr<TollgroveBgFeatureCommander> Instance(); // null until then

    void LockQueue(QueueTypes queueType) const { m_comms->LockCommandQueue(queueType); }
    void UnlockQueue(QueueTypes queueType) const { m_comms->UnlockCommandQueue(queueType); }

private:
    Ref<ICommsGameAdapter> m_comms;
};

}
