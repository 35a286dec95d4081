namespace Orvick;

/// <summary>Settings for one kind of device; what it does not set comes from its base.</summary>
public sealed class DeviceProfile
{
    public string Name { get; init; } = "";

    public string Base { get; set; } = "";

    public Dictionary<string, float> Variables { get; init; } = [];
}
