using K.Template;

namespace RuneClash.Lobby;

/// <summary>Holds the one record of these settings.</summary>
public sealed class OutGameConfigration : Singleton<OutGameConfigration>
{
    /// <summary>The values of the class until the table was read.</summary>
    public static OutGameConfig configData { get; private set; } = new();

    public static void Init() => Instance.Load();

    public void Load() => configData = SerializeTable.LoadForColumnKeyValue<OutGameConfig>(K.Resources.GetTable("outgame_config"), out _);

    public void Clear() => configData = new();
}
