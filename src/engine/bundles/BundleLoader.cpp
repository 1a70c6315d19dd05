/*
 * Gets bundles from memory, the disk cache, the network or the shipped assets, and lets loads of
 * the same cache file share one download. Load() registers a load and posts Begin(), which picks
 * the source. The bytes reach Open(), directly or through Fetch(), and are unpacked in the
 * background before Answer() runs the completions. `m_downloads` holds the work under way and
 * `m_loaded` refers weakly to finished bundles, both by cache file.
 */
#include "engine/bundles/BundleLoader.h"

#include "engine/content/Assets.h"
#include "engine/core/Console.h"
#include "engine/core/ErrorBoundary.h"
#include "engine/core/Jobs.h"
#include "engine/data/Crypto.h"
#include "engine/data/Files.h"
#include "engine/net/Address.h"
#include "engine/net/HttpClient.h"
#include "engine/scene/InBackground.h"

namespace engine::content {

namespace {

constexpr int timeout = 30;
constexpr double daysOnDisk = 60;

bool IsOnNetwork(std::string_view address)
{
    return address.starts_with("http://") || address.starts_with("https://");
}

std::string_view WithoutQuery(std::string_view address)
{
    return address.substr(0, address.find('?'));
}

std::string FolderOf(std::string_view address)
{
    // All versions of an address share a folder, which lets ForgetAllVersions() delete them
    // together. Addresses that differ only in query or port share it too, so the version has to
    // tell their contents apart.
    return "bundles/" + data::ToHex(data::Sha1(net::WithoutPort(WithoutQuery(address))));
}

std::string FileOf(std::string_view address, const BundleVersion& version)
{
    return FolderOf(address) + "/" + version.ToText();
}

std::string NameOf(std::string_view address)
{
    const auto path = WithoutQuery(address);
    // "sets/table.zip" gives "table.zip". Without a slash, rfind() returns npos, and adding 1
    // wraps to 0, which keeps the whole path.
    return std::string(path.substr(path.rfind('/') + 1));
}

// What can't be deleted only takes space.
void Forget(const std::string& path)
{
    try {
        data::DeleteFile(path);
    } catch (const Error& error) {
        console::Error(error.what());
    }
}

// Deletes files that have not been opened for long, because old versions would otherwise stay forever.
void DropOldBundles(data::DateTime now)
{
    // The age counts from `written`, which is why a file read from the cache is passed to
    // MarkUsed().
    for (const auto& file : data::ListFiles("bundles"))
        if ((now - file.written).TotalDays() > daysOnDisk)
            Forget(file.path);
}

// Returns an empty text, or why the bundle is not kept.
std::string Keep(const std::string& file, const std::string& archive, data::DateTime now)
{
    try {
        // Old files go first, which can make room for the new one.
        DropOldBundles(now);
        return data::WriteCacheFile(file, archive) ? "" : "The disk is nearly full.";
    } catch (const Error& error) {
        return error.what();
    }
}

// Describes three cases: a download has bytes and gets stored, a shipped bundle has bytes but
// isn't stored, and a cached one has only its file.
struct Archive {
    std::string name;
    std::string file;  // in the cache
    std::string bytes; // empty if the file has them
    bool isDownload;   // and goes into the file
};

// Reads or stores the archive, unpacks it and decodes its images, which would take several frames. Those of a
// large bundle, such as an album, are decoded as they are shown.
Task<> OpenInBackground(const Owner& owner, Archive archive, std::function<void(const BundleAnswer&)> opened)
{
    constexpr size_t mostDecodedAhead = 4 << 20; // bytes of the archive
    struct Result {
        BundlePointer bundle;
        std::string warning;
    };
    BundleAnswer answer;
    try {
        auto open = [archive = std::move(archive), now = data::DateTime::UtcNow()] {
            Result result;
            const std::string bytes =
                archive.bytes.empty() ? data::ReadFile(archive.file).value_or("") : archive.bytes;
            if (archive.bytes.empty())
                data::MarkUsed(archive.file);
            // The bytes are stored before it is known whether they unpack. If they don't, the
            // handler in Open() deletes the file again. A failed write only gives a warning,
            // because the bundle can be used from memory.
            if (archive.isDownload)
                result.warning = Keep(archive.file, bytes, now);
            // Captures just the path, because the bundle can outlive the loader. It runs when an
            // entry proves unusable long after the archive was opened.
            const auto dropFromCache = [file = archive.file] { Forget(file); };
            const auto bundle = std::make_shared<const Bundle>(archive.name, bytes, dropFromCache);
            // Images that are passed over here are decoded when they are first requested.
            if (IsBackgroundStarted() && bytes.size() <= mostDecodedAhead)
                bundle->DecodeImages();
            result.bundle = bundle;
            return result;
        };
        const auto opening = InBackground(owner, std::move(open));
        const Result result = co_await opening;
        if (!result.warning.empty())
            console::Warn("A bundle is not kept: " + result.warning);
        answer.bundle = result.bundle;
    } catch (const Error& error) {
        answer.error = error.what();
    }
    // Called outside the try block, so that an error in the handler isn't mistaken for a damaged
    // bundle.
    opened(answer);
}

}

// Owns its loads, which point back only weakly, so they form no cycle. `call` stays null until the
// network is used, and Open() tells a download from other sources by that.
struct BundleLoad::Download {
    std::string address;
    std::string file; // in the cache
    std::vector<std::shared_ptr<BundleLoad>> loads{};
    std::shared_ptr<net::HttpCall> call{};
};

// Hashing turns any version text into a file name of fixed length: the first 32 of SHA-1's 40 hex
// digits.
BundleVersion::BundleVersion(std::string_view text) : m_digits(data::ToHex(data::Sha1(text)).substr(0, 32)) {}

float BundleLoad::Progress() const
{
    const auto download = m_download.lock();
    // An answered or stopped load has no download left and counts as complete. One that reads from
    // the disk stays at 0 until then.
    if (!download)
        return 1;
    return download->call ? download->call->Progress() : 0;
}

void BundleLoad::Stop()
{
    // Clearing the link marks the load as answered: a second Stop() returns at once, and Answer()
    // skips it.
    const auto download = std::exchange(m_download, {}).lock();
    if (!download)
        return;
    std::erase_if(download->loads, [this](const auto& load) { return load.get() == this; });
    // The transfer goes on as long as another load is waiting for it.
    if (download->loads.empty() && download->call)
        download->call->Cancel();
    Post([completion = std::move(m_completion)] { completion({.error = "stopped", .stopped = true}); });
}

std::shared_ptr<BundleLoad> BundleLoader::Load(const std::string& address, const BundleVersion& version,
                                               Completion completion)
{
    const std::string file = FileOf(address, version);
    auto& download = m_downloads[file];
    // A download without loads may already be cancelled, so it is replaced instead of joined.
    const bool isNew = !download || download->loads.empty(); // all earlier loads were stopped
    if (isNew)
        download = std::make_shared<Download>(Download{address, file});
    auto load = std::make_shared<BundleLoad>();
    load->m_download = download;
    load->m_completion = std::move(completion);
    download->loads.push_back(load);
    if (isNew) {
        // Posted, so that the caller has the load in hand before its completion can run. The
        // lambda copies the pointer, because `download` refers to a slot in the map that may
        // change by then.
        const auto begin = [this, download = download] {
            try {
                Begin(download);
            } catch (const Error& error) {
                Answer(*download, {.error = error.what()});
            }
        };
        Post(WhileAlive(this, begin));
    }
    return load;
}

void BundleLoader::Begin(const std::shared_ptr<Download>& download)
{
    if (download->loads.empty())
        return;
    // A bundle that is still in use somewhere is shared without reading it again.
    if (auto loaded = m_loaded[download->file].lock())
        return Answer(*download, {.bundle = loaded});
    if (IsOnNetwork(download->address)) {
        // The empty text makes OpenInBackground() read the file itself.
        return data::WrittenAt(download->file) ? Open(*download, "") : Fetch(download);
    }
    const auto shipped =
        data::IsInnerPath(download->address) ? ReadAsset(download->address) : std::optional<std::string>();
    if (!shipped)
        return Answer(*download, {.error = "There is no bundle " + download->address});
    Open(*download, *shipped);
}

void BundleLoader::Fetch(const std::shared_ptr<Download>& download)
{
    const auto client = net::HttpClient::Instance();
    if (!client)
        return Answer(*download, {.error = "There is no network"});
    const auto arrived = [this, download](const net::HttpResponse& response) {
        // The loads may have been stopped while the call was under way.
        if (download->loads.empty())
            return;
        if (response.outcome != net::HttpResponse::Outcome::Answered)
            return Answer(*download, {.error = response.error});
        if (response.status != 200)
            return Answer(*download, {.error = "HTTP status " + std::to_string(response.status)});
        Open(*download, response.body);
    };
    download->call = client->Send(
        {.url = download->address, .timeout = timeout, .followRedirects = true, .sizeLimit = 256 << 20},
        WhileAlive(this, arrived));
}

void BundleLoader::Open(Download& download, const std::string& archive)
{
    // Takes a shared pointer from the map to keep the download alive during the background work.
    // It finds this same download, because Load() replaces one only when it has no loads, and
    // callers check for that before they come here.
    const auto opened = [this, download = m_downloads[download.file]](const BundleAnswer& answer) {
        if (answer.bundle)
            m_loaded[download->file] = answer.bundle;
        else
            Forget(download->file);
        if (download->loads.empty()) // They may have been stopped meanwhile.
            return;
        // Fetch() sets `call`, so this is false the second time. A damaged cache file leads to one
        // new download, and if that is damaged as well, the error is answered.
        const bool isFromCache = !download->call && IsOnNetwork(download->address);
        if (!answer.bundle && isFromCache)
            Fetch(download); // The file was damaged.
        else
            Answer(*download, answer);
    };
    const bool isDownload = download.call != nullptr;
    OpenInBackground(*this, {NameOf(download.address), download.file, archive, isDownload}, opened);
}

void BundleLoader::Answer(Download& download, const BundleAnswer& answer)
{
    // Later requests start a new download.
    const auto known = m_downloads.find(download.file);
    // Keeps the object behind `download` alive, since erasing the entry may drop the last other
    // reference.
    const auto kept = known->second;
    m_downloads.erase(known);
    // The list is taken out first, so a completion that stops another load doesn't change the list
    // being walked.
    for (const auto& load : std::exchange(download.loads, {})) {
        // Skip a load that an earlier completion has stopped: it has been answered already.
        if (std::exchange(load->m_download, {}).expired())
            continue;
        const auto completion = std::exchange(load->m_completion, nullptr);
        // An error in one completion must not keep the remaining loads from their answers.
        Guarded(nullptr, "bundle completion", [&] { completion(answer); });
    }
}

bool BundleLoader::IsCached(std::string_view address, const BundleVersion& version)
{
    // Looks only for the file. It doesn't tell whether the archive can be unpacked, or whether the
    // bundle is in memory.
    return data::WrittenAt(FileOf(address, version)).has_value();
}

void BundleLoader::ForgetAllVersions(std::string_view address)
{
    // Bundles in use are unaffected, and Begin() goes on sharing them.
    Forget(FolderOf(address));
}

}
