/*
 * Finds a view's template by its bare file name in a cached index of all template names, and keeps
 * the set of classes that are opened by type.
 */
#include "common/popups/FindView.h"

namespace common {

namespace {

using PathsByFileName = std::multimap<std::string, std::string, std::less<>>;

PathsByFileName ListViews()
{
    // A multimap keeps views with equal names side by side, so that FindView can report them
    // instead of silently picking one.
    PathsByFileName views;
    // The path "a/b/Shop" is filed under "Shop". Without a slash, rfind returns npos, npos + 1
    // wraps to 0, and the whole path becomes the key.
    for (const std::string& path : Template::AllNames())
        views.emplace(path.substr(path.rfind('/') + 1), path);
    return views;
}

}

std::set<const engine::ClassInfo*>& ClassesOpenedByType()
{
    // Created on first use, so that isOpenedByType can insert from any source file while the
    // program's static variables are still being initialised.
    static std::set<const engine::ClassInfo*> classes;
    return classes;
}

TemplatePointer FindView(std::string_view fileName)
{
    static PathsByFileName views;
    // The asset folders may have changed since they were listed.
    if (!views.contains(fileName))
        views = ListViews();
    if (views.count(fileName) > 1)
        throw Error("several views are called " + std::string(fileName));
    const auto found = views.find(fileName);
    return found == views.end() ? nullptr : Template::Find(found->second);
}

}
