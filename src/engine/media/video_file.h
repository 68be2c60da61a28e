// A video file: its pictures one after another, and its whole sound.
#pragma once

#include <memory>
#include <string>

#include "engine/draw/texture.h"
#include "engine/media/synth.h"

namespace zel {

class VideoFile {
  public:
    // Null, with the reason in `failure`, when the bytes are no video that can be played. Any thread may open one.
    static std::unique_ptr<VideoFile> Open(std::string bytes, std::string& failure);
    ~VideoFile();

    int Width() const;
    int Height() const;
    const Wave& Sound() const;  // empty for a silent one

    // The next picture, and when it is shown; false at the end.
    bool Read(Pixels& picture, double& seconds);
    void Seek(double seconds);  // the next picture is the last one before that time, or the one after

  private:
    struct Decoder;
    explicit VideoFile(std::unique_ptr<Decoder> decoder);
    std::unique_ptr<Decoder> m_Decoder;
};

}  // namespace zel
