// A folder of content of a test's own.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/assets.h"

namespace zel {

class ContentFolder : public testing::Test {
  protected:
    ContentFolder() {
        // mkdtemp overwrites the six X's in place, which is why the path is a string of its own
        // that can be changed.
        std::string path = testing::TempDir() + "content-XXXXXX";
        if (!mkdtemp(path.data())) abort();
        SetAssetsRoot(m_Folder = path);
    }
    ~ContentFolder() override {
        SetAssetsRoot(m_Assets);
        std::filesystem::remove_all(m_Folder);
    }
    void Write(const std::string& file, std::string_view text) {
        std::filesystem::create_directories(std::filesystem::path(m_Folder + "/" + file).parent_path());
        std::ofstream(m_Folder + "/" + file) << text;
    }

    // Set before the constructor's body runs, so it holds the root from before the switch, which
    // the destructor puts back.
    const std::string m_Assets = AssetsRoot();
    std::string m_Folder;
};

}  // namespace zel
