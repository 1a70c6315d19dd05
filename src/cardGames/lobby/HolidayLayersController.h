#pragma once

#include "engine/bundles/Bundle.h"

namespace cardGames {

// Decorates the lobby for a season. It downloads the decoration once in a run and places it in each lobby.
class HolidayLayersController final
    : public Component,
      public SingleInstance<HolidayLayersController, engine::InstancePolicy::FirstStays> {
    COMPONENT(HolidayLayersController)

public:
    static constexpr int noDecoration = -1;

    // Only the version of the run's first request counts.
    void LoadLayers(int holidayLayerVersion, bool fourByThree, Ref<SceneObject> container);

private:
    void Download(int holidayLayerVersion);
    void ShowHolidayLaters();

    bool m_holidayLoaded = false;
    bool m_fourByThree = false;
    Ref<SceneObject> m_container;
    Ref<SceneObject> m_decorated; // The container that holds the pieces. It goes with its scene.
    engine::content::BundlePointer m_holidayBundle;
};

}
