/*
 * Reads the named times in style.xml and hands them out by name. Named keeps the table until the
 * assets folder changes and throws for a name that is not in it; without the file the table is
 * empty.
 */
#include "engine/motion/Timing.h"

#include "engine/content/Assets.h"
#include "engine/data/Xml.h"

namespace engine::motion {

namespace {

std::map<std::string, Timing, std::less<>> ReadTimes()
{
    std::map<std::string, Timing, std::less<>> times;
    const auto text = content::ReadAsset("style.xml");
    if (!text)
        return times;
    for (const data::XmlNode& section : data::ParseXml(*text, "style.xml").children) {
        for (const data::XmlNode& time : section.children) {
            if (time.name != "time")
                continue;
            const auto get = [&](std::string_view attribute) {
                const std::string* found = time.Find(attribute);
                return found ? *found : "";
            };
            Timing timing(FieldKind<double>::Read({get("seconds")}));
            timing.ease = FieldKind<Ease>::Read({get("ease")});
            // If a name occurs more than once, emplace keeps the first.
            times.emplace(get("name"), timing);
        }
    }
    return times;
}

}

Timing Timing::Named(std::string_view name)
{
    static std::filesystem::path folder;
    static std::map<std::string, Timing, std::less<>> times;
    if (folder != content::AssetsFolder()) {
        // The folder is noted only after reading, so a read that throws is tried again at the next
        // call.
        times = ReadTimes();
        folder = content::AssetsFolder();
    }
    const auto found = times.find(name);
    if (found == times.end())
        throw ArgumentError("style.xml has no time \"" + std::string(name) + "\"");
    return found->second;
}

}
