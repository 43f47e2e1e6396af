/*
 * Wraps OpenSSL and zlib in functions that take and return whole strings and keep no state between
 * calls. Results of the ciphers, digests and random generator go through Check, which accepts only
 * 1; the zlib starts are compared with Z_OK first to fit the same rule. Encrypt and Decrypt share
 * Aes, while Deflate and Inflate each start a stream and leave running and freeing it to
 * RunStream.
 */
#include "engine/base/cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <zlib.h>

#include <algorithm>
#include <memory>

#include "engine/base/error.h"

namespace Engine {
namespace {

const unsigned char* In(std::string_view bytes) { return reinterpret_cast<const unsigned char*>(bytes.data()); }
unsigned char* Out(std::string& bytes) { return reinterpret_cast<unsigned char*>(bytes.data()); }

void Check(int result, const char* failure) {
  if (result != 1) throw CipherError(failure);
}

std::string Aes(bool encrypts, std::string_view bytes, std::string_view key, std::string_view vector) {
  // OpenSSL gets only pointers to these and reads 16 bytes from each, whatever their real length.
  if (key.size() != 16 || vector.size() != 16) throw ArgumentError("A key and its vector need 16 bytes each.");
  const std::unique_ptr<EVP_CIPHER_CTX, void (*)(EVP_CIPHER_CTX*)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
  // The padding adds 1 to 16 bytes, so 16 spare bytes suffice: 15 bytes encrypt to 16, and 16
  // bytes to 32.
  std::string result(bytes.size() + 16, '\0');
  int length = 0, last = 0;
  Check(EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, In(key), In(vector), encrypts), "The cipher is unavailable.");
  Check(EVP_CipherUpdate(context.get(), Out(result), &length, In(bytes), static_cast<int>(bytes.size())), "The cipher failed.");
  // Writes the last block behind the `length` bytes that are already there. When decrypting, this
  // step checks and removes the padding, hence the different message.
  Check(EVP_CipherFinal_ex(context.get(), Out(result) + length, &last), "The data is damaged or belongs to another key.");
  result.resize(length + last);
  return result;
}

std::string ToHex(std::string_view bytes) {
  std::string text;
  // The unsigned type matters: a negative char would give a negative index after the shift. Byte
  // 0xA7 gives "a7".
  for (unsigned char byte : bytes) text += {"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]};
  return text;
}

// Runs a zlib stream over all of `bytes`. `step` is deflate or inflate.
std::string RunStream(z_stream& stream, std::string_view bytes, int (*step)(z_stream*, int), int (*end)(z_stream*)) {
  // Calls `end` at each exit, also when the loop throws.
  const std::unique_ptr<z_stream, int (*)(z_stream*)> owner(&stream, end);
  stream.next_in = const_cast<unsigned char*>(In(bytes));
  stream.avail_in = static_cast<uInt>(bytes.size());
  std::string result, piece(16384, '\0');
  for (int state = Z_OK; state != Z_STREAM_END;) {
    stream.next_out = Out(piece);
    stream.avail_out = static_cast<uInt>(piece.size());
    // Z_FINISH fits because the input is there as a whole. If the piece fills up first, the next
    // call continues where this one stopped.
    state = step(&stream, Z_FINISH);
    const size_t given = piece.size() - stream.avail_out;
    // Output without the end means that there may be more: 40000 bytes come in pieces of 16384,
    // 16384 and 7232. A call that gives nothing and doesn't reach the end can't progress;
    // truncated input is noticed this way, if need be one round after its last output.
    const bool hasMore = (state == Z_OK || state == Z_BUF_ERROR) && given > 0;
    if (state != Z_STREAM_END && !hasMore) throw CipherError("The compressed data is damaged.");
    result.append(piece, 0, given);
  }
  return result;
}

}  // namespace

std::string Encrypt(std::string_view bytes, std::string_view key, std::string_view vector) {
  return Aes(true, bytes, key, vector);
}
std::string Decrypt(std::string_view bytes, std::string_view key, std::string_view vector) {
  return Aes(false, bytes, key, vector);
}

std::string DeriveKey(std::string_view passPhrase, std::string_view salt, int rounds, int length) {
  std::string key(length, '\0');
  Check(PKCS5_PBKDF2_HMAC_SHA1(passPhrase.data(), static_cast<int>(passPhrase.size()), In(salt), static_cast<int>(salt.size()),
                               rounds, length, Out(key)),
        "The key derivation failed.");
  return key;
}

std::string Sha256(std::string_view bytes) {
  std::string digest(32, '\0');
  Check(EVP_Digest(bytes.data(), bytes.size(), Out(digest), nullptr, EVP_sha256(), nullptr), "The digest failed.");
  return ToHex(digest);
}

std::string RandomBytes(int count) {
  std::string bytes(count, '\0');
  Check(RAND_bytes(Out(bytes), count), "The random generator failed.");
  return bytes;
}

std::string NewGuid() {
  std::string bytes = RandomBytes(16);
  // In the text, the 13th hex digit is then 4, and the 17th is 8, 9, a or b.
  bytes[6] = static_cast<char>((bytes[6] & 0x0f) | 0x40);  // version 4, then the RFC 4122 variant
  bytes[8] = static_cast<char>((bytes[8] & 0x3f) | 0x80);
  std::string text = ToHex(bytes);
  // The places count the hyphens inserted before: 8, 12, 16 and 20 digits plus 0, 1, 2 and 3
  // hyphens.
  for (int place : {8, 13, 18, 23}) text.insert(place, 1, '-');
  return text;
}

std::string ToBase64(std::string_view bytes) {
  // Each started group of 3 bytes gives 4 characters, and EVP_EncodeBlock appends a null byte,
  // which the resize cuts off. So 4 bytes give 8 characters and need 9 places.
  std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');
  text.resize(EVP_EncodeBlock(Out(text), In(bytes), static_cast<int>(bytes.size())));
  return text;
}

std::string FromBase64(std::string_view text) {
  // If there is nothing but padding, npos + 1 wraps to 0 digits.
  const size_t digits = std::min(text.find_last_not_of('=') + 1, text.size()), padding = text.size() - digits;
  // EVP_DecodeBlock ignores whitespace at the ends and decodes padding as zero bytes, so both are
  // checked here. "QQ==" has 2 digits and 2 padding characters; it decodes to 3 bytes, of which 1
  // remains.
  const bool isWhole = text.size() % 4 == 0 && padding <= 2 && text.substr(0, digits).find_first_of("= \t\r\n") == text.npos;
  std::string bytes(text.size() / 4 * 3, '\0');
  if (!isWhole || EVP_DecodeBlock(Out(bytes), In(text), static_cast<int>(text.size())) != static_cast<int>(bytes.size()))
    throw FormatError("The text is not valid Base64.");
  bytes.resize(bytes.size() - padding);
  return bytes;
}

std::string Deflate(std::string_view bytes) {
  z_stream stream{};
  // The negative window size selects the raw format, so Inflate has to pass a negative one too.
  Check(deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -15, 8, Z_DEFAULT_STRATEGY) == Z_OK,
        "The compression can't start.");
  return RunStream(stream, bytes, deflate, deflateEnd);
}

std::string Inflate(std::string_view bytes) {
  z_stream stream{};
  Check(inflateInit2(&stream, -15) == Z_OK, "The decompression can't start.");
  return RunStream(stream, bytes, inflate, inflateEnd);
}

}  // namespace Engine
