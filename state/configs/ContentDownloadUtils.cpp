/*
 * Sorts links by their text and turns downloads into usable data. The link helpers look only at
 * the first or last characters, the unpacker works in memory from zlib's gzip format, and the
 * cache path is derived from the URL alone, so the same URL leads to the same path.
 */
#include "state/configs/ContentDownloadUtils.h"
#include "engine/file/Digest.h"
#include "engine/file/Folders.h"
#include <stdexcept>
#include <zlib.h>

namespace velmora::ContentDownloadUtils {

bool IsRemoteURL(std::string_view link) { return link.starts_with("http"); }
bool IsGzipArchive(std::string_view link) { return link.ends_with(".gz"); }

std::string_view GetServer(std::string_view url) {
    std::size_t scheme = url.find("://");
    return scheme == url.npos ? url : url.substr(0, url.find('/', scheme + 3));
}

std::string ReadZipString(std::string_view bytes, std::size_t mostBytes) {
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = uInt(bytes.size());
    // Adding 16 to the window bits makes zlib expect a gzip header and refuse a bare zlib stream.
    if (inflateInit2(&stream, MAX_WBITS + 16) != Z_OK) throw std::runtime_error("no memory to unpack");

    std::string text;
    char chunk[4096 * 4];
    int state = Z_OK;
    // The size is checked before each round, so text passes the limit by at most one chunk. A
    // cut-off input makes inflate report an error instead of Z_STREAM_END, which also ends the
    // loop.
    while (state == Z_OK && text.size() <= mostBytes) {
        stream.next_out = reinterpret_cast<Bytef*>(chunk);
        stream.avail_out = sizeof chunk;
        state = inflate(&stream, Z_NO_FLUSH);
        text.append(chunk, sizeof chunk - stream.avail_out);
    }
    inflateEnd(&stream);
    if (text.size() > mostBytes) throw std::runtime_error("the archive holds too much");
    if (state != Z_STREAM_END) throw std::runtime_error("the archive is damaged");
    return text;
}

std::string GetCachePath(std::string_view url) {
    std::string secure(url);
    if (url.starts_with("http://")) secure.insert(4, "s");
    if (!secure.starts_with("https://")) return "";
    return Folders::Persistent() + "/hotelcache/" + ToHex(Sha256(secure));
}

}
