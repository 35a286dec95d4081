using System;
using System.Security.Cryptography;
using System.Text;

namespace K.Utils;

public static class StringExtension
{
    /// <summary>Splits a text at each occurrence of the whole separator. Empty parts are kept.</summary>
    public static string[] Split(string s, string joinor) => s.Split(joinor, StringSplitOptions.None);

    public static void Clear(StringBuilder sb) => sb.Remove(0, sb.Length);

    /// <summary>
    /// The MD5 hash of a text, as 32 lower-case hexadecimal digits. All characters outside of ASCII count as "?". Don't use it for secrets.
    /// </summary>
    public static string MakeMD5(string str) => Convert.ToHexStringLower(MD5.HashData(Encoding.ASCII.GetBytes(str)));
}
