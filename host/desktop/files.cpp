// Files on disk: whole reads, safe writes, and the packaged assets.
#include <fcntl.h>
#include <sys/file.h>
#include <sys/mman.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <chrono>

#include "host/desktop/folder_lock.h"
#include "host/desktop/report.h"
#include "host/host.h"

namespace host {

namespace {

// The error comes as an argument because the work done here could change errno.
[[noreturn]] void fail(const char* what, const Path& path, int error) {
    throw std::filesystem::filesystem_error(what, path,
                                            std::error_code(error, std::generic_category()));
}

// Owns one file descriptor and closes it when it goes; a negative number means that there is none.
class Descriptor {
public:
    explicit Descriptor(int fd) : fd_(fd) {}
    ~Descriptor() {
        if (fd_ >= 0) ::close(fd_);
    }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;
    operator int() const { return fd_; }
    // For callers who must know whether closing worked, which the destructor can't tell. The
    // number is given up first, since after closing it may soon belong to another file.
    int close() { return ::close(std::exchange(fd_, -1)); }

private:
    int fd_;
};

void writeAll(int fd, View bytes, const Path& path) {
    while (!bytes.empty()) {
        ssize_t n = ::write(fd, bytes.data(), bytes.size());
        if (n < 0 && errno == EINTR) continue;
        // Writing nothing sets no errno, so it is reported as a full disk instead of being tried
        // forever.
        if (n <= 0) fail("cannot write", path, n < 0 ? errno : ENOSPC);
        // write may take less than it was given: after 4096 of 10000 bytes the loop goes on with
        // the other 5904.
        bytes = bytes.subspan(size_t(n));
    }
}

// The first free "NAME.N.tmp": a file left by a killed process or made by another one stays untouched.
int openFresh(const Path& path, Path& fresh, mode_t mode) {
    static std::atomic<unsigned> count = 0;
    for (;;) {
        fresh = path;
        fresh += "." + std::to_string(++count) + ".tmp";
        // O_EXCL makes the check and the creation one step, so two processes can't get the same
        // file. A name that exists leads to the next number.
        int fd = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, mode);
        if (fd >= 0) return fd;
        if (errno != EEXIST) fail("cannot create", fresh, errno);
    }
}

// What killed processes have left of earlier writes. A younger file may still be somebody's.
void removeLeftovers(const Path& folder, const std::string& name) try {
    constexpr auto LONGEST_WRITE = std::chrono::minutes(1);
    const auto now = std::filesystem::file_time_type::clock::now();
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        std::string other = entry.path().filename();
        if (!other.starts_with(name + ".") || !other.ends_with(".tmp")) continue;
        Str number = Str(other).substr(name.size() + 1);
        // Only digits may stand before ".tmp": in "12.tmp" the first other sign is at 2, which is
        // 6 - 4. In "1.x.tmp" it is at 1 and not at 3, so that file stays.
        if (number.find_first_not_of("0123456789") != number.size() - 4) continue;
        if (now - entry.last_write_time() > LONGEST_WRITE) std::filesystem::remove(entry);
    }
} catch (const std::filesystem::filesystem_error&) {}  // another process was quicker

Mapping mapFile(const Path& path) {
    Descriptor file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
    struct stat facts {};
    if (file < 0 || ::fstat(file, &facts) != 0) fail("cannot open", path, errno);
    size_t size = size_t(facts.st_size);
    // mmap refuses a length of zero, so an empty file gets an empty view with nothing to unmap.
    if (size == 0) return std::make_shared<const View>();
    void* start = ::mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0);
    if (start == MAP_FAILED) fail("cannot read", path, errno);
    // The mapping outlives the descriptor, which closes on return. It is undone when the last
    // holder of the pointer lets go.
    return {new View(static_cast<const uint8_t*>(start), size), [](const View* view) {
                ::munmap(const_cast<uint8_t*>(view->data()), view->size());
                delete view;
            }};
}

class Folder final : public Files {
public:
    Folder(Path assets, Path data) : assets_(std::move(assets)), data_(std::move(data)) {}

    std::optional<Bytes> asset(Str name) const override {
        std::optional<Bytes> bytes;
        // A name that isn't there is noted and gives nothing, but a file that exists and can't be
        // read throws.
        if (has(name)) bytes = readFile(assets_ / name);
        if (!bytes) note("missing", name);
        return bytes;
    }
    Mapping map(Str name) const override {
        if (has(name)) return mapFile(assets_ / name);
        note("missing", name);
        return nullptr;
    }
    bool has(Str name) const override {
        std::error_code error;
        // With an error code a folder that can't be looked into means false, where the other form
        // would throw.
        return inside(name) && std::filesystem::is_regular_file(assets_ / name, error);
    }
    Path data() const override { return data_; }

private:
    static bool inside(Str name) {
        // Joining a path with an absolute one drops the first, so such a name would leave the
        // assets folder. ".." is compared part by part, so a name like "a..b" is still allowed.
        if (name.empty() || name.front() == '/') return false;
        for (const Path& part : Path(name))
            if (part == "..") return false;
        return true;
    }

    Path assets_, data_;
};

}  // namespace

std::optional<Bytes> readFile(const Path& path) {
    Descriptor file(::open(path.c_str(), O_RDONLY | O_CLOEXEC));
    if (file < 0) {
        // Only a missing file gives nothing; ENOTDIR means that a part of the path is a file.
        // Other errors throw, so they can't be mistaken for "not there yet".
        if (errno == ENOENT || errno == ENOTDIR) return std::nullopt;
        fail("cannot open", path, errno);
    }
    struct stat facts {};
    if (::fstat(file, &facts) != 0) fail("cannot read", path, errno);
    // For 100 bytes there is room for 101: the first read brings 100, and the second finds one
    // byte of room and returns 0.
    Bytes bytes(size_t(facts.st_size) + 1);  // one more, so that the end is seen without growing
    size_t used = 0;
    for (;;) {
        if (used == bytes.size()) bytes.resize(used + 4096);  // it has grown since
        ssize_t n = ::read(file, bytes.data() + used, bytes.size() - used);
        if (n < 0 && errno == EINTR) continue;
        if (n < 0) fail("cannot read", path, errno);
        if (n == 0) break;
        used += size_t(n);
    }
    bytes.resize(used);
    return bytes;
}

void writeFile(const Path& path, View bytes, Readers readers) {
    Path folder = path.has_parent_path() ? path.parent_path() : Path(".");
    std::filesystem::create_directories(folder);
    Path fresh;
    // The rights are given at creation, so a file for its owner alone is at no moment readable by
    // others.
    Descriptor file(openFresh(path, fresh, readers == Readers::Owner ? 0600 : 0644));
    try {
        writeAll(file, bytes, fresh);
        // The data must be on disk before the new name points to it; otherwise a crash could leave
        // an empty file in place of the old one. Closing is checked because some file systems
        // report a failed write only then.
        if (::fsync(file) != 0 || file.close() != 0) fail("cannot write", fresh, errno);
        // Replaces the old file in one step, so a reader finds the old or the new content whole.
        // If something failed before, the old file is untouched and the fresh one is removed.
        std::filesystem::rename(fresh, path);
    } catch (...) {
        ::unlink(fresh.c_str());
        throw;
    }
    // The rename is an entry in the folder, so the folder is synced too, to let it outlast a power
    // cut.
    Descriptor parent(::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
    if (parent >= 0) ::fsync(parent);  // some file systems cannot; the new file is in place anyway
    removeLeftovers(folder, path.filename());
}

FolderLock::FolderLock(const Path& path) : folder(path) {
    std::error_code ignored;
    std::filesystem::create_directories(folder, ignored);
    // Opening a folder for reading says nothing about writing to it, so that is asked first: W_OK
    // to make files there and X_OK to reach them.
    descriptor_ = ::access(folder.c_str(), W_OK | X_OK) == 0
                      ? ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)
                      : -1;
    if (descriptor_ < 0)
        throw std::runtime_error("cannot write to the data folder " + folder.string());
    // A file system that knows no locks is no reason not to play.
    if (::flock(descriptor_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    ::close(descriptor_);
    // The descriptor was closed by hand because no destructor runs for an object whose constructor
    // throws.
    throw std::runtime_error("the game is already running with the data folder " + folder.string());
}

// Closing the descriptor gives the lock back.
FolderLock::~FolderLock() { ::close(descriptor_); }

std::unique_ptr<Files> makeFiles(const Path& assets, const Path& data) {
    return std::make_unique<Folder>(assets, data);
}

}  // namespace host
