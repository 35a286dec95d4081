namespace Orvick;

/// <summary>
/// Settings for one kind of device, such as the quality of the picture. Values that are missing here come from the profile <see
/// cref="Base"/>.
/// </summary>
public sealed class DeviceProfile
{
    public string Name { get; init; } = "";

    public string Base { get; set; } = "";

    public Dictionary<string, float> Variables { get; init; } = [];
}
