using System.Globalization;
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using System.Text;
using RuneClash.App;

namespace K.Utils;

/// <summary>Information about this client and the computer on which it runs.</summary>
public static class SysInfo
{
    public const bool isEditor = false;

    /// <summary>Name of the platform in requests to the server. It is the same on every computer, and the home server ignores it.</summary>
    public const string Platform = "android";

    private static int versionToInt;

    /// <summary>Three numbers, such as 1.2.3.</summary>
    public static string Version { get; } = typeof(SysInfo).Assembly.GetName().Version?.ToString(3) ?? "";

    /// <summary>The version as one number: 102003 for 1.2.3. Requests contain it.</summary>
    public static int VersionToInt
    {
        get
        {
            if (versionToInt == 0)
                versionToInt = GetVersionToInt();
            return versionToInt;
        }
    }

    public static int GetVersionToInt() => GetVersionToInt(Version);

    /// <returns>-1 for an empty text, 0 for an invalid version.</returns>
    public static int GetVersionToInt(string? version)
    {
        if (string.IsNullOrEmpty(version))
            return -1;
        int[] parts =
        [
            .. version
                .Split('.')
                .Take(3)
                .Select(static part =>
                    int.TryParse(part, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out int number) ? number : int.MinValue
                ),
        ];
        if (parts.Length == 3 && !parts.Contains(int.MinValue))
            return parts[0] * 100000 + parts[1] * 1000 + parts[2];
        Debug.LogError($"\"{version}\" is not a version with three numbers.");
        return 0;
    }

    /// <summary>Describes the computer for reports. Contains nothing that identifies the player.</summary>
    public static string GetSystemInfoString()
    {
        StringBuilder report = new("[SystemInfo]={\n");
        void Add(string name, object value) => report.Append(CultureInfo.InvariantCulture, $"* {name}={value}\n");
        Add("deviceType", "Desktop");
        Add("operatingSystem", RuntimeInformation.OSDescription);
        Add("graphicsDeviceName", Display.Chip);
        Add("screen", $"{Display.Width}x{Display.Height}");
        Add("processorType", RuntimeInformation.ProcessArchitecture);
        Add("processorCount", Environment.ProcessorCount);
        Add("systemMemorySize", GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
        return report.Append('}').ToString();
    }

    public static string GetIpAddress()
    {
        try
        {
            return Dns.GetHostAddresses(Dns.GetHostName(), AddressFamily.InterNetwork).FirstOrDefault()?.ToString() ?? "0.0.0.0";
        }
        catch (SocketException)
        {
            return "0.0.0.0";
        }
    }
}
