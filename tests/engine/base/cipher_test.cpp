/*
 * Checks encryption, key derivation, hashing, Base64, compression and GUIDs, partly against known
 * results and partly by round trips. Binary values are written as hex digits and converted by one
 * helper. Input that is damaged, truncated or malformed has to end in an exception.
 */
#include "engine/base/cipher.h"

#include <gtest/gtest.h>

#include "engine/base/error.h"

using namespace Engine;

// Reads two digits per byte: "0a10" gives the bytes 10 and 16.
static std::string Bytes(std::string_view hex) {
  std::string bytes;
  for (size_t i = 0; i < hex.size(); i += 2) bytes += static_cast<char>(std::stoi(std::string(hex.substr(i, 2)), nullptr, 16));
  return bytes;
}

TEST(Cipher, AgreesWithThePublishedExamples) {
  const std::string key = Bytes("2b7e151628aed2a6abf7158809cf4f3c"), vector = Bytes("000102030405060708090a0b0c0d0e0f");
  const std::string plain = Bytes("6bc1bee22e409f96e93d7e117393172aae2d8a571e03ac9c9eb76fac45af8e51");
  const std::string cipher = Encrypt(plain, key, vector);
  // Only the first 32 bytes are compared, since the last block holds nothing but padding. Text
  // that fills its blocks still gets one more: 32 + 16 = 48.
  EXPECT_EQ(cipher.substr(0, 32), Bytes("7649abac8119b246cee98e9b12e9197d5086cb9b507219ee95db113a917678b2"));
  EXPECT_EQ(cipher.size(), 48u);
  EXPECT_EQ(Decrypt(cipher, key, vector), plain);

  EXPECT_EQ(DeriveKey("password", "salt", 4096, 20), Bytes("4b26e5f19ecd8cad1b1bff6b7839d8b12183b633"));
  EXPECT_EQ(Sha256("abc"), "ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad");
}

TEST(Cipher, RefusesDamagedData) {
  const std::string key(16, 'k'), vector(16, 'v'), cipher = Encrypt("text", key, vector);
  EXPECT_THROW(Decrypt(cipher, std::string(16, 'x'), vector), CipherError);
  // Leaves 15 bytes, which is no whole block of 16.
  EXPECT_THROW(Decrypt(cipher.substr(1), key, vector), CipherError);
  EXPECT_THROW(Decrypt("", key, vector), CipherError);
  EXPECT_THROW(Encrypt("text", "short", vector), ArgumentError);
}

TEST(Cipher, EncodesAndDecodesBase64) {
  // Lengths of 0 to 3 bytes cover each amount of padding; the last pair needs both + and /.
  for (auto [bytes, text] : {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xfb\xff", "+/8="}}) {
    EXPECT_EQ(ToBase64(bytes), text);
    EXPECT_EQ(FromBase64(text), bytes);
  }
  // Missing or misplaced padding, white space and the URL variant's "-" are refused, not skipped.
  for (auto wrong : {"Z", "Zg", "Zg=", "Z===", "====", "Z=g=", "Zm9v\n", " Zm9v", "Zm-v"})
    EXPECT_THROW(FromBase64(wrong), FormatError) << wrong;
}

TEST(Cipher, Compresses) {
  std::string text;
  for (int i = 0; i < 20'000; ++i) text += std::to_string(i % 977);
  for (const std::string& plain : {text, std::string()}) EXPECT_EQ(Inflate(Deflate(plain)), plain);
  EXPECT_LT(Deflate(text).size(), text.size() / 5);
  EXPECT_EQ(Inflate(Bytes("4b4c4a0600")), "abc");
  // Empty input is an error too: even an empty text compresses to a few bytes.
  for (const std::string& wrong : {Deflate(text).substr(0, 900), std::string("text"), std::string()})
    EXPECT_THROW(Inflate(wrong), CipherError);
}

TEST(Cipher, MakesGuids) {
  const std::string guid = NewGuid();
  EXPECT_EQ(guid.size(), 36u);
  EXPECT_EQ(guid.find_first_not_of("0123456789abcdef-"), guid.npos);
  // The digit at index 14 is the version; 4 stands for a random GUID.
  EXPECT_EQ(guid[14], '4');
  EXPECT_NE(guid, NewGuid());
}
