using RuneClash.Tests.Live;

namespace RuneClash.Tests.Lobby;

public sealed class NewFriendTests : ServerTest
{
    [Fact]
    public void Who_accepts_an_invitation_during_a_battle_is_told_as_a_new_friend_after_it()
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
