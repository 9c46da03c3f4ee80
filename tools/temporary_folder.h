// A new folder for files that nobody needs later. It goes with the object.
#pragma once
#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>
#include <system_error>

namespace tools {

class TemporaryFolder {
public:
    TemporaryFolder() : path(Make()) {}
    ~TemporaryFolder() {
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::filesystem::path path;

private:
    static std::filesystem::path Make() {
        std::string name = std::filesystem::temp_directory_path() / "vadrin_XXXXXX";
        if (!mkdtemp(name.data())) throw std::runtime_error("can't make the folder " + name);
        return name;
    }
};

}  // namespace tools
