using System;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// A battle in which one card is trained; a script brings all the others. It goes by the battle's own frames, so that the same commands
/// lead to the same end everywhere.
/// </summary>
public sealed class TrainingBattle
{
    public const long Pupil = 1001;

    private const long Teacher = 1002;

    private readonly GameMain match;
    private readonly Action<float> script;
    private bool isBegun;

    /// <param name="match">Is about to be played.</param>
    /// <param name="script">Takes the seconds that have passed.</param>
    public TrainingBattle(GameMain match, Action<float> script)
    {
        (this.match, this.script) = (match, script);
        match.SetUpdateBTPreviewAction(script);
    }

    public static PlayerList.Player[] PlayersOf(TrainingConfigData board) =>
        [Player(Pupil, enumTeam.Blue, board.MY_HR, board.GetMyDeck()), Player(Teacher, enumTeam.Red, board.ENEMY_HR, board.GetEnemyDeck())];

    /// <summary>Called between frames. The script goes on where the battle stands still: until it lets it begin, and when it is over.</summary>
    public void Update()
    {
        if (isBegun && !match.IsGameOver)
            return;
        script(0);
        isBegun = match.Simulator_.GameSpeed > 0;
    }

    private static PlayerList.Player Player(long id, enumTeam team, int herald, System.Collections.Generic.List<int> cards)
    {
        PlayerList.Player player = HeadlessMatchSetup.Player(id, team, herald, [.. cards]);
        player.rankReal = player.rank;
        player.deck!.hr!.skinId = herald;
        return player;
    }
}
