namespace Orvick;

/// <summary>Settings for one kind of device. Values that it lacks come from the profile <see cref="Base"/>.</summary>
public sealed class DeviceProfile
{
    public string Name { get; init; } = "";

    public string Base { get; set; } = "";

    public Dictionary<string, float> Variables { get; init; } = [];
}
