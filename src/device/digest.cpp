/*
 * Computes MD5, SHA-256 and HMAC-SHA-256 with OpenSSL and draws random bytes, all written out by
 * to_hex. Texts and files go through Hash, which takes its input in pieces; the HMAC is made in a
 * single call.
 */
#include "device/digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <openssl/rand.h>

#include <array>
#include <fstream>
#include <memory>
#include <vector>

namespace {

std::string to_hex(const unsigned char* bytes, size_t size) {
    constexpr std::string_view digits = "0123456789abcdef";
    std::string text;
    for (size_t i = 0; i < size; ++i) {
        // The high four bits come first: byte 63 gives 3 and 15, so "3f".
        text += digits[bytes[i] >> 4];
        text += digits[bytes[i] & 15];
    }
    return text;
}

class Hash {
public:
    explicit Hash(const EVP_MD* kind) : context_(EVP_MD_CTX_new(), EVP_MD_CTX_free) {
        EVP_DigestInit_ex(context_.get(), kind, nullptr);
    }
    void add(std::string_view bytes) { EVP_DigestUpdate(context_.get(), bytes.data(), bytes.size()); }
    // Ends the context, which isn't set up again: nothing may be added after this, and it can't be
    // called twice.
    std::string finish() {
        std::array<unsigned char, EVP_MAX_MD_SIZE> value;
        unsigned size = 0;
        EVP_DigestFinal_ex(context_.get(), value.data(), &size);
        // Only the bytes that the algorithm has filled: 16 for MD5, 32 for SHA-256.
        return to_hex(value.data(), size);
    }

private:
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context_;
};

std::string hash_of(const EVP_MD* kind, std::string_view text) {
    Hash hash(kind);
    hash.add(text);
    return hash.finish();
}

}  // namespace

std::string md5(std::string_view text) { return hash_of(EVP_md5(), text); }
std::string sha256(std::string_view text) { return hash_of(EVP_sha256(), text); }

std::string sha256_of_file(const std::filesystem::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) return "";
    Hash hash(EVP_sha256());
    std::vector<char> piece(1 << 16);
    // The last, short piece already fails the stream, so the loop goes by gcount instead. A file
    // of 70,000 bytes gives 65,536, then 4,464, then 0, which ends it.
    while (file.read(piece.data(), static_cast<std::streamsize>(piece.size())), file.gcount() > 0) {
        hash.add({piece.data(), static_cast<size_t>(file.gcount())});
    }
    return hash.finish();
}

std::string hmac_sha256(std::string_view text, std::string_view key) {
    std::array<unsigned char, EVP_MAX_MD_SIZE> value;
    unsigned size = 0;
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()), reinterpret_cast<const unsigned char*>(text.data()),
         text.size(), value.data(), &size);
    return to_hex(value.data(), size);
}

// Counts bytes, not digits: 8 gives a text of 16.
std::string random_digits(int bytes) {
    std::vector<unsigned char> value(static_cast<size_t>(bytes));
    RAND_bytes(value.data(), bytes);
    return to_hex(value.data(), value.size());
}
