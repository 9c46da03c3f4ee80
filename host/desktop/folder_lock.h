// One program at a time has a data folder: two would write their saves over each other's.
#pragma once
#include "host/base.h"

namespace host {

class FolderLock {
public:
    /// Makes the folder if need be. Throws what the player should read when it can't be had.
    explicit FolderLock(const Path& path);
    ~FolderLock();  // the lock also ends with the process, however that ends
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    const Path folder;

private:
    int descriptor_;
};

}  // namespace host
