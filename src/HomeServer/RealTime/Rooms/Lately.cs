namespace RuneClash.HomeServer;

/// <summary>What a player had a moment ago. He plays what he sees, and it takes effect when his Herald may have fallen and his hand have changed.</summary>
internal sealed class Lately(GameMain match, GameUser player)
{
    /// <summary>Over a slow line a command is on its way so long, and this often somebody looks.</summary>
    private const int OnTheWay = 2 * GameConfig.FramesPerSecond, Every = 5;

    private readonly Dictionary<int, int> cards = [];
    private readonly Queue<(int Frame, K.Vector3 Centre, float Radius)> circles = [];
    private int skillUntil = -OnTheWay;

    public bool HadSkill => player.HasSkillPointForUseHrSkill || match.Simulator_.CurrentFrameCount - skillUntil <= OnTheWay;

    /// <summary>Called before each frame.</summary>
    public void Look()
    {
        int frame = match.Simulator_.CurrentFrameCount;
        if (frame % Every != 0 || match.GetGameCardDataMgr(player.UserId) is not { } hand)
            return;
        foreach (UnitCardData? card in hand.handCardArray)
            Note(card);
        Note(hand.extraCard);
        if (player.HasSkillPointForUseHrSkill)
            skillUntil = frame;
        while (circles.TryPeek(out (int Frame, K.Vector3, float) oldest) && frame - oldest.Frame > OnTheWay)
            circles.Dequeue();
        foreach (SpawnArea.SpawnAreaData circle in match.SpawnArea_.GetSummonRange(player.Team))
            circles.Enqueue((frame, circle.pos, circle.radius));

        void Note(UnitCardData? card)
        {
            if (card != null)
                cards[card.slotUniqueId] = frame;
        }
    }

    /// <summary>A card that was played is gone, however late the next command for it comes.</summary>
    public void Play(int slot) => cards.Remove(slot);

    public bool Held(int slot) => cards.TryGetValue(slot, out int frame) && match.Simulator_.CurrentFrameCount - frame <= OnTheWay;

    /// <summary>Cards go where the Herald stands, too, and he walks and falls.</summary>
    public bool WasOpen(K.Vector3 place, float tolerance) => circles.Any(circle => (circle.Centre - place).magnitude <= circle.Radius + tolerance);
}
