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
    virtual ~VideoFile() = default;

    virtual int Width() const = 0;
    virtual int Height() const = 0;
    virtual const Wave& Sound() const = 0;  // empty for a silent one

    // The next picture, and when it is shown; false at the end.
    virtual bool Read(Pixels& picture, double& seconds) = 0;
    virtual void Seek(double seconds) = 0;  // the next picture is the last one before that time, or the one after
};

extern "C" VideoFile* OpenVideoFile(std::string bytes, std::string& failure);  // in the library of the folder `video`

}  // namespace zel
