/*
 * Stores a donated card exchange in the player's team while he is away, and checks that his return
 * sets both isWishGranted and isNewTeamMessage.
 */
using K.HTTP;
using K.Logic;

namespace RuneClash.Tests.Lobby;

public sealed class TeamWishTests : ServerTest
{
    [Fact]
    public void A_card_that_was_given_while_the_player_was_away_is_marked()
    {
        Begin();
        GoToLobby();
        MainSystem.HttpClient!.send<TeamCreateResponse>(new TeamCreateRequest("Lanterns", true, "DE", 0, 1, 0, false));
        Until(static () => Player.PlayerTeam != null);
        // The exchange carries the player's own uid, so it counts as his wish.
        CardExchange granted = new()
        {
            uid = Player.userId,
            receiveCardId = 2101,
            state = CardExchangeState.DONATED_EXCHANGE,
        };
        ReturnAfter($"UPDATE team SET state = json_set(state, '$.exchanges', json('[{JsonFields.ToJson(granted)}]'))");
        Until(static () => Player.isWishGranted);
        Assert.True(Player.isNewTeamMessage);
    }
}
