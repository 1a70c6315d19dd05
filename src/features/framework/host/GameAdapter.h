#pragma once

#include "features/framework/host/GameAdapters.h"

namespace features::framework {

// The game as the features see it. The host derives from this. The first instance stays, across scene changes
// too if it has no parent.
class GameAdapter : public Component,
                    public SingleInstance<GameAdapter, engine::InstancePolicy::FirstDestroysLater>,
                    public IPopupGameAdapter,
                    public ICommsGameAdapter,
                    public IContentContainerGameAdapter,
                    public ISoundsGameAdapter,
                    public IGeneralGameAdapter,
                    public IIMSGameAdapter,
                    public IGoodsGameAdapter,
                    public IAdsGameAdapter {
    COMPONENT(GameAdapter)

public:
    GameAdapters All(); // this object in every role

    std::vector<Ref<TollgroveContentContainerBase>> contentContainers;

protected:
    void OnCreated() override;
    // Returns the first fitting one of `contentContainers`.
    Task<Ref<TollgroveContentContainerBase>> FindContentContainer(const engine::ClassInfo& type) override;
};

}
