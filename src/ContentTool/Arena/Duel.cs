/*
 * Builds a headless match from two contenders and a seed. Start lets AI players decide during the
 * battle, while Replay sets up no AI and takes the recorded commands instead.
 */
using K.NetworkPackets;

namespace RuneClash.ContentTool.Arena;

/// <summary>Starts battles between two contenders, without a window.</summary>
public static class Duel
{
    /// <summary>
    /// A side without an AI gets null here. Hand isn't passed on, so a caller that uses one must
    /// create it and let it act.
    /// </summary>
    public static HeadlessMatch Start(Contender blue, Contender red, int seed) =>
        new(
            new HeadlessMatchSetup
            {
                Players = [blue.ToPlayer(enumTeam.Blue), red.ToPlayer(enumTeam.Red)],
                Seed = seed,
                BlueAi = blue.HasAi ? new HeadlessAi(blue.Difficulty, blue.JudgeFile) : null,
                RedAi = red.HasAi ? new HeadlessAi(red.Difficulty, red.JudgeFile) : null,
            }
        );

    /// <summary>Repeats a battle from its commands.</summary>
    public static HeadlessMatch Replay(Contender blue, Contender red, int seed, GamePacket[] commands) =>
        new(
            new HeadlessMatchSetup
            {
                Players = [blue.ToPlayer(enumTeam.Blue), red.ToPlayer(enumTeam.Red)],
                Seed = seed,
                Commands = commands,
            }
        );
}
