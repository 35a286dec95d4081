/*
 * Checks that a friendship made on the server during a battle against the computer reaches the
 * client as `Player.isNewFriend`.
 */
using RuneClash.Tests.Live;

namespace RuneClash.Tests.Lobby;

public sealed class NewFriendTests : ServerTest
{
    [Fact]
    public void A_friend_who_accepts_during_a_battle_is_announced_after_it()
    {
        Begin();
        GoToLobby();
        PutNewsAway();
        AiBattle.Start();
        Until(static () => SceneGame.Instance is { IsPlayingGame: true });
        ServerWorld.Befriend(Player.userId);
        Until(static () => Player.isNewFriend);
    }
}
