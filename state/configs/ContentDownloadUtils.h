#pragma once
#include <string>
#include <string_view>

namespace velmora::ContentDownloadUtils {

bool IsRemoteURL(std::string_view link);
bool IsGzipArchive(std::string_view link);
/// "https://example.org:8080" of a URL.
std::string_view GetServer(std::string_view url);

/// Throws for what is no whole archive, or holds more than so many bytes.
std::string ReadZipString(std::string_view bytes, std::size_t mostBytes = 64 << 20);

/// Where the download of a URL is kept on this device; the same for http and https. Empty for any other address.
std::string GetCachePath(std::string_view url);

}
