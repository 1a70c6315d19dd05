#pragma once

#include "engine/ui/Canvas.h"

#include <vector>

namespace cardGames {

// Gives the canvases and particles of a list of objects one layer or one draw order.
class MAvatarLayerSetter final : public Component {
    COMPONENT(MAvatarLayerSetter)

public:
    static std::vector<std::string> GetCurrentAvailableLayers();
    void SetChosenLayer();
    void SetOrderInLayer();

    std::vector<Ref<SceneObject>> CanvasObjectTargets;
    ui::Layer ChosenLayer = ui::Layer::Default;
    int ChosenOrderNumberInLayer = 1;

private:
    template <class ChangeCanvas, class ChangeEmitter>
    void Change(ChangeCanvas changeCanvas, ChangeEmitter changeEmitter);
};

}
