/*
 * Applies a chosen layer or order to each listed object. Both public setters pass Change two small
 * functions, one for a canvas and one for an emitter, and Change picks the one that fits the
 * target.
 */
#include "dormant/cardGames/avatars/MAvatarLayerSetter.h"

#include "common/base/Log.h"
#include "engine/ui/Emitter.h"

namespace cardGames {

REGISTER_COMPONENT(MAvatarLayerSetter, canvasObjectTargets, chosenLayer, chosenOrderNumberInLayer,
                   SetChosenLayer, SetOrderInLayer)

std::vector<std::string> MAvatarLayerSetter::GetCurrentAvailableLayers()
{
    std::vector<std::string> names;
    for (const auto& entry : NamesOf(ui::Layer()).Entries())
        names.emplace_back(entry.name);
    return names;
}

// Defined here rather than in the header, which is enough because its callers are in this file.
template <class ChangeCanvas, class ChangeEmitter>
void MAvatarLayerSetter::Change(ChangeCanvas changeCanvas, ChangeEmitter changeEmitter)
{
    for (const auto& target : canvasObjectTargets) {
        if (!target)
            continue;
        // The canvas takes precedence: an emitter on the same object is then left as it is.
        if (const auto canvas = target->Get<ui::Canvas>()) {
            changeCanvas(*canvas);
        } else if (const auto emitter = target->Get<ui::Emitter>()) {
            changeEmitter(*emitter);
            // Comes after the change, so that the new value is drawn.
            emitter->Redraw();
        } else {
            // Only this target is given up; the loop goes on with the next.
            LogError("Nothing that is drawn belongs to the object " + target->Name());
        }
    }
}

void MAvatarLayerSetter::SetChosenLayer()
{
    Change([this](ui::Canvas& canvas) { canvas.SetLayer(chosenLayer); },
           [this](ui::Emitter& emitter) {
               emitter.layer = chosenLayer;
               emitter.Object()->MarkChanged();
           });
}

void MAvatarLayerSetter::SetOrderInLayer()
{
    Change([this](ui::Canvas& canvas) { canvas.SetOrder(chosenOrderNumberInLayer); },
           [this](ui::Emitter& emitter) {
               emitter.order = chosenOrderNumberInLayer;
               emitter.Object()->MarkChanged();
           });
}

}
