#pragma once

namespace engine {
struct ClassInfo;

// The asset path of the allow-list of component classes.
constexpr const char* downloadableClassesFile = "config/downloadable-classes.txt";

// Whether downloaded views may carry this class, and downloaded clips may call it.
bool IsDownloadable(const ClassInfo& type);

}
