/*
 * Releases templates first, because the clips and sprites they hold may be unreferenced only then,
 * and informs the listeners last.
 */
#include "engine/ui/ReleaseUnused.h"

#include "engine/motion/Clip.h"
#include "engine/scene/Template.h"
#include "engine/ui/Theme.h"

namespace engine::ui {

void ReleaseUnused()
{
    // Templates hold clips and sprites.
    Template::ReleaseUnused();
    motion::Clip::ReleaseUnused();
    Theme::ReleaseUnused();
    OnReleased().Raise();
}

Event<>& OnReleased()
{
    static Event<> released;
    return released;
}

}
