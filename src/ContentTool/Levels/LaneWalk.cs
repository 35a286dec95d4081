using K.NetworkPackets;

namespace RuneClash.ContentTool.Levels;

/// <summary>
/// Peaceful walkers on a real battlefield: units of a card that carry nothing and cannot fall. They show where a map
/// leads people, where they crowd, and whether anybody gets stuck.
/// </summary>
public sealed class LaneWalk : IDisposable
{
    public sealed record Track(enumTeam Team, Unit Walker, List<K.Vector3> Points);

    private readonly HeadlessMatch match;
    private readonly UnitProperty walkerRow;
    private readonly List<Track> tracks = [];

    /// <param name="walkerCard">Whose looks, speed and size the walkers have.</param>
    public LaneWalk(enumCardColor mapColor, UnitProperty walkerCard)
    {
        PlayerList.Player[] players = new[] { enumTeam.Blue, enumTeam.Red }
            .Select(team => new PlayerList.Player
            {
                uid = (int)team,
                team = (int)team,
                tier = 1,
                rank = 1,
                deck = new CardDeck { mapColor = (int)mapColor },
            })
            .ToArray();
        match = new HeadlessMatch(new HeadlessMatchSetup { Players = players, Seed = 1 });

        walkerRow = walkerCard.Clone();
        walkerRow.MAX_HP = int.MaxValue;
        walkerRow.LIFETIME = 0f;
        walkerRow.SKILL_ID1 = walkerRow.SKILL_ID2 = walkerRow.SKILL_ID3 = walkerRow.SKILL_ID4 = 0;
        walkerRow.SKILL_ONCREATE = walkerRow.SKILL_ONDIE = walkerRow.HR_SKILL_ID = walkerRow.INSTANT_HR_SKILL_ID = walkerRow.CHARGE_ID = 0;
    }

    public GameMain Main => match.Main;

    public IReadOnlyList<Track> Tracks => tracks;

    /// <summary>Puts a walker on a square of his own half, counted as he sees it.</summary>
    public Unit Place(enumTeam team, int column, int row)
    {
        NodeContainor grid = Main.NodeContainor_;
        bool isRed = team == enumTeam.Red;
        K.Vector3 pos = grid.GetPathNode(isRed ? grid.width - 1 - column : column, isRed ? grid.depth - 1 - row : row)!.position;
        Unit walker = Main.UnitManager_.CreateUnit_Internal(
            new UnitCreateParam
            {
                team = team,
                pos = pos,
                unitProp = walkerRow,
                level = 1,
            }
        )!;
        tracks.Add(new Track(team, walker, [pos]));
        return walker;
    }

    public void Walk(float seconds)
    {
        int frames = (int)(seconds * GameConfig.Instance.FramePerSec_HighFrame);
        for (int i = 0; i < frames; i++)
        {
            match.Step();
            foreach (Track track in tracks)
                track.Points.Add(track.Walker.Position);
        }
    }

    public void Dispose() => match.Dispose();
}
