/*
 * Reads the list into a set of classes at the first query and keeps it, so a later change to the
 * list has no effect while the program runs.
 */
#include "engine/scene/DownloadableClasses.h"

#include "engine/content/Assets.h"
#include "engine/data/Text.h"
#include "engine/scene/Members.h"

#include <set>

namespace engine {

namespace {

std::set<const ClassInfo*> ReadList()
{
    std::set<const ClassInfo*> classes;
    for (const std::string& line :
         data::SplitList(content::ReadAsset(downloadableClassesFile).value_or(""), '\n'))
        if (!line.starts_with('#'))
            classes.insert(ClassInfo::Find(line));
    return classes;
}

}

bool IsDownloadable(const ClassInfo& type)
{
    static const std::set<const ClassInfo*> classes = ReadList();
    return classes.contains(&type);
}

}
