namespace RuneClash.HomeServer;

/// <summary>
/// What a player could do a short while ago: his cards, his Herald's skill, and the places where he could drop cards. The <see
/// cref="Referee"/> needs it, because a player acts on what he sees, but his command takes effect later, when all this may have changed.
/// </summary>
internal sealed class RecentState(GameMain match, GameUser player)
{
    /// <summary>
    /// Lowest number of frames that the server assumes between a player's action and its effect, even if his client reports fewer.
    /// </summary>
    private const int OnTheWay = 2 * GameConfig.FramesPerSecond;

    /// <summary>
    /// Highest number of frames that the server assumes between a player's action and its effect. A client with a longer gap in its
    /// connection gives up.
    /// </summary>
    private const int LongestSilence = 15 * GameConfig.FramesPerSecond;

    /// <summary>Number of frames after which the state is recorded again.</summary>
    private const int Every = 5;

    private readonly Dictionary<int, int> cards = [];

    /// <summary>Areas in which the player could drop cards, with the frame in which each was recorded.</summary>
    private readonly Queue<(int Frame, K.Vector3 Centre, float Radius)> circles = [];

    /// <summary>Indexes of the areas in which the player can't drop cards, with the frame in which each was first recorded.</summary>
    private readonly Dictionary<int, int> closed = [];

    /// <summary>Last frame in which he could pay for his Herald's skill.</summary>
    private int skillUntil = -LongestSilence;

    /// <summary>Records the current state every few frames. Called before each frame.</summary>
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

    /// <summary>
    /// The frame that the player saw when he sent a command that takes effect now. His client says which one it was, but only a plausible
    /// value counts.
    /// </summary>
    public int SeenBy(int shown)
    {
        int now = match.Simulator_.CurrentFrameCount;
        return Math.Clamp(shown, now - LongestSilence, now - OnTheWay);
    }

    /// <summary>Removes a card that was played. Otherwise a second command for it would still be allowed for a while.</summary>
    public void Play(int slot) => cards.Remove(slot);

    public bool Held(int slot, int since) => cards.TryGetValue(slot, out int frame) && frame >= since;

    public bool HadSkill(int since) => player.HasSkillPointForUseHrSkill || skillUntil >= since;

    /// <summary>
    /// Whether the place was in a circle in which the player could drop cards, for example around his Herald, who moves and can fall.
    /// </summary>
    public bool WasOpen(K.Vector3 place, float tolerance, int since) =>
        circles.Any(circle => circle.Frame >= since && (circle.Centre - place).magnitude <= circle.Radius + tolerance);

    /// <summary>
    /// Whether the place is in the area where the player can usually drop cards, and was closed only while the command was on its way.
    /// </summary>
    public bool HasClosed(K.Vector3 place, int since)
    {
        if (match.NodeContainor_.FindClosestNode(place) is not { } node)
            return false;
        if (!GameLevel.GetBoolTeamBitDragable(match.GameLevel_.BasicDragable![node.x][node.y], player.Team))
            return false;
        return match.SpawnArea_.GetForbidRange(player.Team).Exists(IsNewAndCovers);

        bool IsNewAndCovers(SpawnArea.SpawnAreaData circle) =>
            closed.GetValueOrDefault(circle.index, int.MaxValue) >= since && (circle.pos - place).magnitude <= circle.radius;
    }
}
