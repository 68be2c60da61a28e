// A player's folder of its own for each test, gone afterwards. The log is shown only when the test fails.
#pragma once

#include <gtest/gtest.h>

#include <filesystem>
#include <iostream>

#include "engine/base/log.h"
#include "engine/net/preferences.h"
#include "engine/net/write_later.h"

namespace zel {

class PlayerFolderTest : public testing::Test {
  protected:
    PlayerFolderTest() {
        std::string path = testing::TempDir() + "zelvane-XXXXXX";
        if (!mkdtemp(path.data())) abort();
        SetPlayerFolder(m_Path = path);
        SetLogSink([this](LogLevel, std::string_view line) { (m_Log += line) += '\n'; });
    }
    ~PlayerFolderTest() override {
        ForgetPreferences();  // else they are written once more when the program ends
        FinishWrites();
        SetLogSink(nullptr);
        if (HasFailure()) std::cerr << m_Log;
        std::filesystem::remove_all(m_Path);
    }

    std::string m_Path, m_Log;
};

}  // namespace zel
