namespace RuneClash.HomeServer;

/// <summary>
/// What a player had a while ago. He plays what he sees, and it takes effect when his Herald may have fallen, his hand have changed and
/// his ground be closed.
/// </summary>
internal sealed class Lately(GameMain match, GameUser player)
{
    /// <summary>A command is on its way at least so long; a game whose line stands still gives up before the other.</summary>
    private const int OnTheWay = 2 * GameConfig.FramesPerSecond;
    private const int LongestSilence = 15 * GameConfig.FramesPerSecond;

    private const int Every = 5;

    private readonly Dictionary<int, int> cards = [];
    private readonly Queue<(int Frame, K.Vector3 Centre, float Radius)> circles = [];

    /// <summary>Where he may drop nothing, and since when.</summary>
    private readonly Dictionary<int, int> closed = [];

    private int skillUntil = -LongestSilence;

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
        while (circles.TryPeek(out (int Frame, K.Vector3, float) oldest) && frame - oldest.Frame > LongestSilence)
            circles.Dequeue();
        foreach (SpawnArea.SpawnAreaData circle in match.SpawnArea_.GetSummonRange(player.Team))
            circles.Enqueue((frame, circle.pos, circle.radius));
        foreach (SpawnArea.SpawnAreaData circle in match.SpawnArea_.GetForbidRange(player.Team))
            closed.TryAdd(circle.index, frame);

        void Note(UnitCardData? card)
        {
            if (card != null)
                cards[card.slotUniqueId] = frame;
        }
    }

    /// <summary>The frame that counts for a command that takes effect now: what his game says that it showed, within reason.</summary>
    public int SeenBy(int shown)
    {
        int now = match.Simulator_.CurrentFrameCount;
        return Math.Clamp(shown, now - LongestSilence, now - OnTheWay);
    }

    /// <summary>A card that was played is gone, however late the next command for it comes.</summary>
    public void Play(int slot) => cards.Remove(slot);

    public bool Held(int slot, int since) => cards.TryGetValue(slot, out int frame) && frame >= since;

    public bool HadSkill(int since) => player.HasSkillPointForUseHrSkill || skillUntil >= since;

    /// <summary>Cards go where the Herald stands, too, and he walks and falls.</summary>
    public bool WasOpen(K.Vector3 place, float tolerance, int since) =>
        circles.Any(circle => circle.Frame >= since && (circle.Centre - place).magnitude <= circle.Radius + tolerance);

    /// <summary>His own ground was closed only when the card was on its way.</summary>
    public bool HasClosed(K.Vector3 place, int since) =>
        match.NodeContainor_.FindClosestNode(place) is { } node
        && GameLevel.GetBoolTeamBitDragable(match.GameLevel_.BasicDragable![node.x][node.y], player.Team)
        && match
            .SpawnArea_.GetForbidRange(player.Team)
            .Exists(circle =>
                closed.GetValueOrDefault(circle.index, int.MaxValue) >= since && (circle.pos - place).magnitude <= circle.radius
            );
}
