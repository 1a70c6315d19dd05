#pragma once

#include "engine/content/Bundle.h"
#include "engine/core/Instance.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

namespace engine::net {
class HttpCall;
}

namespace engine::content {

// The version under which a bundle lies in the cache: 128 bits, made from any text.
class BundleVersion {
public:
    explicit BundleVersion(std::string_view text);
    const std::string& ToText() const { return m_digits; } // 32 hexadecimal digits

private:
    std::string m_digits;
};

struct BundleAnswer {
    BundlePointer bundle{};
    std::string error{}; // if there is none
    bool stopped = false;
};

// A bundle on its way.
class BundleLoad : public Owner {
public:
    bool IsDone() const { return m_download.expired(); }
    float Progress() const; // 0 to 1
    // Only this load: others that wait for the same bundle get it.
    void Stop();

private:
    friend class BundleLoader;
    struct Download;

    std::weak_ptr<Download> m_download; // which holds this
    std::function<void(BundleAnswer)> m_completion;
};

// Brings bundles from the network, from the cache on disk, or from the shipped assets if the address is a
// path among those. Whoever holds the pointer uses the bundle: a second load of what somebody holds gives the
// same one, and the last to let go frees it.
class BundleLoader : public Owner, public SingleInstance<BundleLoader> {
public:
    using Completion = std::function<void(BundleAnswer)>;

    BundleLoader() { ClaimInstance(); }

    // The completion runs once, in a later frame. Letting go of the load changes nothing.
    std::shared_ptr<BundleLoad> Load(const std::string& address, const BundleVersion& version,
                                     Completion completion);

    // The query of an address doesn't count.
    static bool IsCached(std::string_view address, const BundleVersion& version);
    static void ForgetAllVersions(std::string_view address);

private:
    using Download = BundleLoad::Download;

    void Begin(const std::shared_ptr<Download>& download);
    void Fetch(const std::shared_ptr<Download>& download);
    void Open(Download& download, const std::string& archive);
    void Answer(Download& download, const BundleAnswer& answer);

    std::map<std::string, std::shared_ptr<Download>> m_downloads; // by their file in the cache
    std::map<std::string, std::weak_ptr<const Bundle>> m_loaded;
};

}
