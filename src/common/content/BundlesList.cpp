#include "common/content/BundlesList.h"

#include "common/base/OrLeaveOut.h"
#include "engine/data/Numbers.h"

namespace common {

namespace {

BundleData Read(const Json& bundle, bool isShipped)
{
    return {.m_id = bundle["id"].Text(),
            .m_version = bundle["version"].Text(),
            .m_imageVersion = bundle["imageVersion"].Text(),
            .m_action = isShipped ? "add" : bundle["action"].Text(),
            .m_local = isShipped};
}

int VersionOf(const BundleData& bundle)
{
    if (const auto version = engine::data::ParseNumber<int>(bundle.m_version))
        return *version;
    throw Error("bundle " + bundle.m_id + " has version \"" + bundle.m_version + "\"");
}

}

void BundlesList::AddShipped(const Json& list)
{
    for (const Json& bundle : list)
        m_bundles.push_back(Read(bundle, true));
}

void BundlesList::Merge(const Json& list)
{
    for (const Json& item : list) {
        OrLeaveOut("bundle", [&] {
            BundleData bundle = Read(item, false);
            const int version = VersionOf(bundle);
            const auto known = std::ranges::find(m_bundles, bundle.m_id, &BundleData::m_id);
            if (known == m_bundles.end())
                m_bundles.push_back(std::move(bundle));
            else if (VersionOf(*known) < version)
                *known = std::move(bundle);
        });
    }
}

const BundleData* BundlesList::Find(std::string_view id) const
{
    const auto found = std::ranges::find(m_bundles, id, &BundleData::m_id);
    return found == m_bundles.end() ? nullptr : &*found;
}

}
