namespace RuneClash.ContentTool.Arena.Behaviour;

/// <summary>A group of enemies that a card meets in a scene.</summary>
internal sealed record Crowd(string Name, params int[] Units)
{
    /// <summary>A slow unit that never attacks.</summary>
    public const int Hen = 14208;

    /// <summary>A unit that fights hand to hand.</summary>
    public const int Squire = 14503;

    /// <summary>A unit that shoots.</summary>
    public const int Glazier = 220201;

    /// <summary>A flying unit that shoots.</summary>
    public const int Heron = 220401;

    /// <summary>A building that doesn't attack.</summary>
    public const int Mill = 220501;

    /// <summary>A large, slow unit.</summary>
    public const int Warden = 210201;

    /// <summary>A unit that heals and never attacks.</summary>
    public const int Aunt = 210301;

    /// <summary>A small, fast unit.</summary>
    public const int Rat = 230101;

    /// <summary>A flying unit that fights hand to hand.</summary>
    public const int Moth = 230401;

    private static readonly (float X, float Z)[] Places = [(0f, 4f), (-3f, 2.5f), (3f, 3f), (0f, 6f), (2f, 0f)];

    public static Crowd[] All { get; } =
    [
        new("nobody"),
        new("hen", Hen),
        new("squire", Squire),
        new("glazier", Glazier),
        new("heron", Heron),
        new("mill", Mill),
        new("warden", Warden),
        new("two", Squire, Glazier),
        new("hens", Hen, Hen),
        new("flying", Heron, Moth),
        new("five", Squire, Glazier, Heron, Rat, Mill),
        new("five-hens", Hen, Hen, Hen, Hen, Hen),
        new("healer", Aunt, Squire),
    ];

    public void Enter(SceneStage stage)
    {
        for (int i = 0; i < Units.Length; i++)
            stage.Put(stage.Enemy, Units[i], Places[i].X, Places[i].Z);
    }
}
