using System;
using K.NetworkPackets;

namespace K.Logic;

/// <summary>
/// Runs the script of a training. The script plays the opponent's cards and checks the player's goals. It is updated in the frames of the
/// battle, so that the same commands give the same result on every machine.
/// </summary>
public sealed class TrainingBattle
{
    // User ids of the player and of the opponent, whose cards the script plays.
    public const long Pupil = 1001;

    private const long Teacher = 1002;

    private readonly GameMain match;
    private readonly Action<float> script;

    /// <param name="match">A match that is set up but has not run a frame yet.</param>
    /// <param name="script">Updates the script. The argument is the play time in seconds since the last call.</param>
    public TrainingBattle(GameMain match, Action<float> script)
    {
        this.match = match;
        this.script = script;
        match.SetUpdateBTPreviewAction(script);
    }

    /// <summary>false until the script has started the battle. Until then, it keeps the game speed at 0.</summary>
    public bool IsBegun { get; private set; }

    public static PlayerList.Player[] PlayersOf(TrainingConfigData board) =>
        [Player(Pupil, enumTeam.Blue, board.MY_HR, board.GetMyDeck()), Player(Teacher, enumTeam.Red, board.ENEMY_HR, board.GetEnemyDeck())];

    /// <summary>
    /// Updates the script when the frames of the battle don't: before the script has started the battle, and after the battle's end. Call
    /// this between frames.
    /// </summary>
    public void Update()
    {
        if (IsBegun && !match.IsGameOver)
            return;
        script(0);
        IsBegun = match.Simulator_.GameSpeed > 0;
    }

    private static PlayerList.Player Player(long id, enumTeam team, int herald, System.Collections.Generic.List<int> cards)
    {
        PlayerList.Player player = HeadlessMatchSetup.Player(id, team, herald, [.. cards]);
        player.rankReal = player.rank;
        player.deck!.hr!.skinId = herald;
        return player;
    }
}
