#pragma once

namespace app {

// Creates the objects that live for the whole run: those of views/Services.xml, and then those of each
// subject that has a Services.xml in its own folder, in the alphabetical order of the folders.
engine::Ref<engine::SceneObject> CreateServices();

}
