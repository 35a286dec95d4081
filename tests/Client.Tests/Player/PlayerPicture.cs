/*
 * Turns the state of a player into named lines of text and lists the differences between two such
 * pictures. `Of` reads the collections of the given player, but also the shared `ShopManager` and
 * `CardTrainingManager`, so a picture contains more than that player's own data. The lines are
 * plain strings, so a picture taken before a reply keeps its values while the player changes.
 * `Changes` then compares two pictures by the names of their lines, which must therefore stay the
 * same between them.
 */
using System.Globalization;
using K.HTTP;
using Card = K.HTTP.Card;

namespace RuneClash.Tests.Player;

/// <summary>Describes the data of a player, line by line, so that the state before and after a reply can be compared.</summary>
internal static class PlayerPicture
{
    /// <summary>
    /// A collection that may be null adds no lines. Whatever is missing here cannot show up as a
    /// change, so new data of a player needs a line of its own.
    /// </summary>
    public static Dictionary<string, string> Of(UserData player)
    {
        Dictionary<string, string> lines = [];
        // Ids other than gold and gems share the name "sparks", where a later item replaces an
        // earlier one.
        foreach (Item item in player.items ?? [])
            Put(
                item.itemId switch
                {
                    UserData.GoldItemId => "gold",
                    UserData.GemItemId => "gems",
                    _ => "sparks",
                },
                $"{item.count}"
            );
        // An owned card of level 2 with a count of 4 and no skin reads "2+4". For other cards only
        // the state is shown, so a change of their level or count stays invisible.
        foreach (Card card in player.cards ?? [])
            Put(
                $"card {card.cardBaseId}",
                card.state == (int)CardDataState.Own
                    ? $"{card.level}+{card.count}{(card.skinId > 0 ? " in " + card.skinId : "")}"
                    : $"{(CardDataState)card.state}"
            );
        // The slots keep their order, so two cards that swap places count as a change.
        foreach (SimpleDeck deck in player.decks ?? [])
            Put(
                $"deck {deck.deckNo}",
                $"{deck.hrId} with {string.Join(' ', deck.slots!.Select(static slot => $"{slot.cardBaseId}:{slot.level}"))}"
            );
        foreach (UserData.LocalChargedItem item in player.chargedItemTable.Values)
            Put($"charged {item.chargerId}", $"{item.count}");
        foreach (AccumulateItems item in player.AccumulateItems.Values)
            Put($"token {item.id}", $"{item.count}");
        foreach (UserData.QuestItem quest in player.questTable.Values)
            Put($"quest in {quest.slotNo}", $"{quest.id} at {quest.count}{(quest.received ? " done" : "")}");
        // The status also depends on the player's wins and opens, so this line can change while
        // the box itself does not.
        foreach (MatchRewardData box in player.matchRewardDataTable.Values)
            Put($"box {box.id}", $"{player.GetMatchRewardStatus(box.id)}");
        foreach (Emoticon emoticon in player.emoticons)
            Put($"emoticon {emoticon.emoticonId}", $"{emoticon.state} at {emoticon.index}");
        foreach (PlayerIcon icon in player.playerIcons)
            Put($"icon {icon.id}", $"{icon.state}");
        foreach (Skin skin in player.skins.Values)
            Put($"skin {skin.skinId}", $"{skin.state}");
        foreach (Messages message in player.m_messageDic.Values)
            Put($"mail {message.sn}", $"{message.rewardType}");
        foreach (Modes mode in player.modes ?? [])
            Put($"mode {mode.id}", $"{mode.win}:{mode.lose}");
        foreach (ModeDeck deck in player.modeDecks ?? [])
            Put($"mode deck {deck.modeId}", $"{deck.hrId}");
        foreach (CardExchange wish in player.cardExchanges)
            Put($"wish of {wish.uid}", $"{wish.receiveCardId} {wish.state}");
        // Shared by the whole game and not taken from `player`: two pictures of different players
        // show the same shop.
        ShopManager shop = ShopManager.Instance;
        foreach (ShopPackageList product in shop.Packages)
        {
            string order = product.isRelay ? $"after {product.relayBaseID}" : "alone";
            // The text appears as soon as there is a record of purchases, so a record with a count
            // of 0 differs from no record.
            string purchases = shop.GetShopPackages(product.id) is { } bought ? $", bought {bought.buyCount}" : "";
            Put($"product {product.id}", order + purchases);
        }
        // Once a slot is sold its reward is hidden, so a later change of the reward does not show.
        foreach (ShopDaily slot in shop.ShopDailys)
            Put($"today {slot.slotNo}", slot.isPurchased ? "sold" : $"{slot.rewardId}");
        Put("offers", string.Join(' ', shop.Offers.Select(static offer => offer.id)));
        // Follows a single training, that of card 2101, the one that the test player owns.
        Put("training", $"{CardTrainingManager.Instance.GetTrainingClear(2101, 1)}");
        Put("deck in use", $"{player.CurrentDeckIndex}");
        // Only the names are compared. A friend whose points change leaves this line as it is.
        Put("friends", string.Join(' ', player.friendTable.Values.Select(static friend => friend.nick)));
        Put("follows", string.Join(' ', player.followTable.Values.Select(static friend => friend.nick)));
        Put("team", player.PlayerTeam is { } team ? $"{team.name} ({team.members.Count})" : "none");
        // Empty both without a team and without a notice. The line "team" tells these cases apart.
        Put("team's notice", player.PlayerTeam?.notice ?? "");
        Put("team's pass", string.Join(' ', player.m_LumenPassTeam?.buyPassRewardFuids ?? []));
        Put("rank", $"{player.rankID}, best {player.TopRank}, {player.matchPoint} points, title {player.PvpInfo?.titleReward}");
        Put("ranking", $"{player.Ranking_Bef} to {player.Ranking_New}");
        Put(
            "pass",
            $"{player.lumenPassSeasonId}{(player.isLumenPassAlreadyBuy ? " bought" : "")}, taken "
                + $"{player.CurrentLumenPass.free_complete_point}, today {player.CurrentLumenPass.daily_point}"
        );
        Put("attendance", player.attendance is { } day ? $"day {day.rewardDay}{(day.canReceive ? " waits" : "")}" : "none");
        // Empty if there is no such event, unlike the line above, which says "none".
        Put("presents", $"{player.eventAttendance?.rewardDay}");
        Put("events", string.Join(' ', player.eventList.Select(static own => own.event_type)));
        // Only the numbers are shown, so one replay that takes the place of another is not
        // noticed.
        Put("replays", $"{player.replayHeaders.Count} own, {player.SharedReplayHeaders.Count} shared, {player.replayLikes.Count} liked");
        Put("tutorials", string.Join(' ', player.TutorialClearDic.Where(static one => one.Value).Select(static one => one.Key)));
        Put("season", $"{player.rankSeasonSchedule?.curSeasonKey}{(player.NewSeason ? " new" : "")}");
        Put("user", $"{player.nick}, {player.deckSlotCount} slots");
        return lines;

        // Assigns by name and does not add, so a repeated name replaces the earlier line and does
        // not throw.
        void Put(string name, string value) => lines[name] = string.Create(CultureInfo.InvariantCulture, $"{value}");
    }

    /// <returns>The changes in the form "name: before -> after", in the order of the names. "nothing" if there are none.</returns>
    public static string Changes(Dictionary<string, string> before, Dictionary<string, string> after)
    {
        // The union of the names also finds lines that exist on one side only. A missing line
        // compares as null but is printed as "none". Gold that rises from 300 to 310 gives "gold:
        // 300 -> 310". The ordinal order does not depend on the language of the machine.
        string[] changed =
        [
            .. before
                .Keys.Union(after.Keys)
                .Where(name => before.GetValueOrDefault(name) != after.GetValueOrDefault(name))
                .Order(System.StringComparer.Ordinal)
                .Select(name => $"{name}: {before.GetValueOrDefault(name, "none")} -> {after.GetValueOrDefault(name, "none")}"),
        ];
        return changed.Length == 0 ? "nothing" : string.Join("; ", changed);
    }
}
