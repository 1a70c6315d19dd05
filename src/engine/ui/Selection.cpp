/*
 * Keeps the one selection in a variable of this file and notifies the object that loses it before
 * the one that gains it.
 */
#include "engine/ui/Selection.h"

#include "engine/ui/Receivers.h"

namespace engine::ui {

namespace {

Ref<SceneObject> selected;

}

Ref<SceneObject> Selection::Selected()
{
    return selected;
}

void Selection::Select(const Ref<SceneObject>& object)
{
    if (selected == object)
        return;
    // Stored before either notice, so handlers already see the new selection.
    const auto before = std::exchange(selected, object);
    Tell(before, &SelectionReceiver::OnDeselected);
    // The deselected object's handler may have selected another one.
    if (selected == object)
        Tell(object, &SelectionReceiver::OnSelected);
}

}
