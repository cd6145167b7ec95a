using System.Security.Cryptography;
using System.Text;
using Common;

namespace Tessel.Core;

/// <summary>Simple data obfuscation and hash functions.</summary>
public static class EnctryptUtil
{
    /// <summary>Obfuscates a range of bytes in place. Both sides need the same <see cref="SharedSecrets.CipherKey"/>.</summary>
    public static void SimpleByteEncrypt(byte[]? data, int offset, int len)
    {
        if (data == null || len < 1) return;
        XorWithKey(data.AsSpan(offset, len));
        XorWithPreviousByte(data.AsSpan(offset, len));
    }

    /// <summary>Undoes <see cref="SimpleByteEncrypt"/>.</summary>
    public static void SimpleByteDecrypt(byte[]? data, int offset, int len)
    {
        if (data == null || len < 1) return;
        XorWithPreviousByte(data.AsSpan(offset, len));
        XorWithKey(data.AsSpan(offset, len));
    }

    static void XorWithKey(Span<byte> bytes)
    {
        var key = Encoding.UTF8.GetBytes(SharedSecrets.Current.CipherKey);
        for (var i = 0; i < bytes.Length; i += 2) bytes[i] ^= key[i % key.Length];
    }

    static void XorWithPreviousByte(Span<byte> bytes)
    {
        for (var i = 1; i < bytes.Length; i += 2) bytes[i] ^= bytes[i - 1];
    }

    /// <summary>Returns the MD5 hash of a string in the given encoding, in upper-case hexadecimal digits.</summary>
    public static string Md5(string text, string encoding) => Convert.ToHexString(Md5(Encoding.GetEncoding(encoding).GetBytes(text)));

    public static byte[] Md5(byte[] bytes) => MD5.HashData(bytes);

    /// <summary>Returns the HMAC-SHA1 signature of a string in Base64.</summary>
    public static string HmacSha1(string key, string text) =>
        Convert.ToBase64String(HMACSHA1.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(text)));
}
