/*
 * Releases shared assets, holders before what they hold, and then tells the listeners.
 */
#include "engine/content/ReleaseUnused.h"

#include "engine/motion/Clip.h"
#include "engine/scene/Template.h"
#include "engine/ui/Theme.h"

namespace engine::content {

void ReleaseUnused()
{
    // Templates hold clips and sprites.
    Template::ReleaseUnused();
    motion::Clip::ReleaseUnused();
    ui::Theme::ReleaseUnused();
    OnReleased().Raise();
}

Event<>& OnReleased()
{
    // Created at the first call, so listeners can subscribe during static initialisation too.
    static Event<> released;
    return released;
}

}
