using System.Globalization;

namespace Orvick;

/// <summary>
/// Reads device profiles. Each contains settings for one kind of device. <c>[name]</c> begins a profile, <c>base=name</c> names the profile
/// that it extends, and <c>var=name=number</c> sets a value. Lines that begin with <c>;</c> are comments.
/// </summary>
public sealed class DeviceProfileFile
{
    public List<DeviceProfile> DeviceProfiles { get; } = [];

    public void LoadFromText(string text)
    {
        foreach (string line in text.Split('\n').Select(static line => line.TrimEnd('\r')))
        {
            if (line.Length < 2 || line[0] == ';')
                continue;
            if (line[0] == '[')
            {
                DeviceProfiles.Add(new() { Name = line[1..^1] });
                continue;
            }
            if (DeviceProfiles.LastOrDefault() is not { } current)
                continue;
            switch (line.Split('='))
            {
                case ["base", var name, ..]:
                    current.Base = name;
                    break;
                case ["var", var name, var value, ..]:
                    _ = float.TryParse(value, CultureInfo.InvariantCulture, out float number);
                    current.Variables[name] = number;
                    break;
            }
        }
    }

    /// <summary>
    /// Returns a copy of the profile that also contains the values of the profiles which it extends. Its own values take precedence.
    /// </summary>
    public DeviceProfile? Select(string? profileName)
    {
        if (string.IsNullOrEmpty(profileName) || Find(profileName.ToLowerInvariant()) is not { } found)
            return null;
        DeviceProfile whole = new() { Name = found.Name, Variables = new(found.Variables) };
        HashSet<string> seen = [found.Name];
        while (found.Base != "" && seen.Add(found.Base) && Find(found.Base) is { } next)
        {
            foreach ((string name, float value) in next.Variables)
                whole.Variables.TryAdd(name, value);
            found = next;
        }
        return whole;
    }

    private DeviceProfile? Find(string name) => DeviceProfiles.Find(profile => profile.Name == name);
}
