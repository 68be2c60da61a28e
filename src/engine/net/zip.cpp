/*
 * Deflates a block of bytes in one call, on a zlib stream that each thread keeps and resets.
 */
#include "engine/net/zip.h"

#include <zlib.h>

#include "engine/base/checked.h"

namespace zel {

std::string Deflate(std::string_view bytes) {
    // What it works with is large, and hundreds of small files follow one another.
    struct Stream : z_stream {
        Stream() : z_stream() {
            if (deflateInit(this, Z_DEFAULT_COMPRESSION) != Z_OK) throw Error("out of memory while deflating");
        }
        ~Stream() { deflateEnd(this); }
    };
    thread_local Stream stream;
    deflateReset(&stream);
    // The largest size the result can reach, so a single deflate call can finish it.
    std::string result(compressBound(bytes.size()), '\0');
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = static_cast<uInt>(result.size());
    if (deflate(&stream, Z_FINISH) != Z_STREAM_END) throw Error("too much to deflate");
    // Counted since the reset, so it is this result's real length.
    result.resize(stream.total_out);
    return result;
}

}  // namespace zel
