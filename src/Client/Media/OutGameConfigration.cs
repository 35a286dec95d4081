using K.Template;

namespace RuneClash.Lobby;

/// <summary>Holds the current <see cref="OutGameConfig"/>.</summary>
public sealed class OutGameConfigration : Singleton<OutGameConfigration>
{
    /// <summary>Has the default values until the table was loaded.</summary>
    public static OutGameConfig configData { get; private set; } = new();

    public static void Init() => Instance.Load();

    public void Load() => configData = SerializeTable.LoadForColumnKeyValue<OutGameConfig>(K.Resources.GetTable("outgame_config"), out _);

    public void Clear() => configData = new();
}
