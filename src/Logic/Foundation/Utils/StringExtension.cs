using System;
using System.Security.Cryptography;
using System.Text;

namespace K.Utils;

public static class StringExtension
{
    /// <summary>Cuts at the whole separator text; empty pieces stay.</summary>
    public static string[] Split(string s, string joinor) => s.Split(joinor, StringSplitOptions.None);

    public static void Clear(StringBuilder sb) => sb.Remove(0, sb.Length);

    /// <summary>Fingerprint of a text as 32 lower-case hexadecimal digits. Not for secrets.</summary>
    public static string MakeMD5(string str) => Convert.ToHexStringLower(MD5.HashData(Encoding.ASCII.GetBytes(str)));
}
