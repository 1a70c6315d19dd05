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

    std::vector<Ref<SceneObject>> canvasObjectTargets;
    ui::Layer chosenLayer = ui::Layer::Default;
    int chosenOrderNumberInLayer = 1;

private:
    template <class ChangeCanvas, class ChangeEmitter>
    void Change(ChangeCanvas changeCanvas, ChangeEmitter changeEmitter);
};

}
