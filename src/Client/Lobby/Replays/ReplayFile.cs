using System.Globalization;
using System.IO;
using System.Security.Cryptography;
using System.Text;
using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Lobby;

/// <summary>
/// A replay in a file that the player can keep and give away. The first line is the SHA-256 digest of the rest, and the rest is JSON. Such
/// a file can come from anywhere, so <see cref="Read"/> checks it before it is played.
/// </summary>
public sealed class ReplayFile
{
    public const string Ending = ".runeclash";

    /// <summary>Limits for a file. They are far above what the longest battle needs.</summary>
    private const int MostBytes = 8 << 20;
    private const int MostCommands = 2000;
    private const int MostEmoticons = 2000;
    private const int MostDraftSteps = 500;
    private const int LongestName = 40;

    /// <summary>Latest time of a step of the draft, in milliseconds since the draft began.</summary>
    private const int LongestDraft = 600_000;

    public ReplayHeader? header;
    public ReplayDownload? replay;

    /// <summary>
    /// The folder for saved replays. It is in the player's documents, or in the game's data folder if the system names no folder for
    /// documents.
    /// </summary>
    public static string Folder { get; set; } = Path.Combine(DocumentsOrData(), "Rune Clash");

    /// <returns>The name of the file, or null if it could not be written.</returns>
    public static string? Write(ReplayHeader header, ReplayDownload replay)
    {
        string text = JsonFields.ToJson(new ReplayFile { header = header, replay = replay });
        string when = DateTimeOffset
            .FromUnixTimeSeconds(header.createTimestamp)
            .ToLocalTime()
            .ToString("yyyy-MM-dd HH-mm-ss", CultureInfo.InvariantCulture);
        string players = string.Join(" - ", (header.players ?? []).Select(static player => player.nick));
        string[] allowedParts = $"{when} {players}".Split(Path.GetInvalidFileNameChars());
        string name = string.Concat(allowedParts) + Ending;
        try
        {
            Directory.CreateDirectory(Folder);
            File.WriteAllText(Path.Combine(Folder, name), $"{DigestOf(text)}\n{text}");
            return name;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Debug.LogErrorFormat("[E] {0} can't be written: {1}", name, e.Message);
            return null;
        }
    }

    /// <param name="complaint">Key of the message for the player if the result is null.</param>
    public static ReplayFile? Read(string path, out string complaint)
    {
        complaint = "REPLAY_FILE_BROKEN";
        if (
            ReadText(path)?.Split('\n', 2) is not [{ } digest, { } text]
            || digest.Trim() != DigestOf(text)
            || JsonFields.FromJson<ReplayFile>(text) is not { header: { } header, replay: { } replay } file
        )
            return null;
        if (!header.IsPlayable())
        {
            complaint = "ERR_1163";
            return null;
        }
        return IsWhole(replay) && replay.players!.Any(player => player.uid == header.owner) ? file : null;
    }

    private static string DocumentsOrData()
    {
        string documents = Environment.GetFolderPath(Environment.SpecialFolder.MyDocuments, Environment.SpecialFolderOption.DoNotVerify);
        return documents.Length > 0 ? documents : Folders.Data;
    }

    private static string? ReadText(string path)
    {
        try
        {
            return new FileInfo(path) is { Exists: true, Length: <= MostBytes } ? File.ReadAllText(path) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException)
        {
            return null;
        }
    }

    /// <summary>
    /// Checks that there are two players with valid decks, that all commands are theirs, and that each step of the draft is valid. Cards
    /// and costs of the commands need no check, because the battle logic ignores cards that the player doesn't have or can't pay for.
    /// </summary>
    private static bool IsWhole(ReplayDownload replay) =>
        replay is { players: [{ } one, { } other], inputQueue: { Length: <= MostCommands } commands }
        && AreOpponents(one, other)
        && Array.TrueForAll(commands, command => command != null && (command.userid == one.uid || command.userid == other.uid))
        && replay.emoticonQueue is null or { Length: <= MostEmoticons }
        && !(replay.emoticonQueue ?? []).Contains(null)
        && replay.draftQueue is null or { Length: <= MostDraftSteps }
        && Array.TrueForAll(replay.draftQueue ?? [], IsStep);

    private static bool AreOpponents(PlayerList.Player one, PlayerList.Player other) =>
        one.uid != other.uid && one.team != other.team && IsPlayer(one) && IsPlayer(other);

    /// <summary>
    /// Checks a step of the draft. All its cards must exist. If it offers pairs of cards, there must be two pairs. With any other number,
    /// the window of the draft would close, and the battle would never begin.
    /// </summary>
    private static bool IsStep(K.HTTP.ReplayDraftQueue step) =>
        step is { eventTimeMs: >= 0 and <= LongestDraft }
        && Array.TrueForAll(step.hrList ?? [], IsCard)
        && (step.hrId == 0 || IsCard(step.hrId))
        && Array.TrueForAll(step.choiceList ?? [], static choice => choice != null && IsCard(choice.hrId))
        && (step.cardList ?? []).Length is 0 or 2
        && Array.TrueForAll(step.cardList ?? [], static pair => pair != null && IsCard(pair.myCardId) && IsCard(pair.opponentCardId));

    private static bool IsCard(int card) => DB.Instance.FindCardProperty(card) != null;

    private static bool IsPlayer(PlayerList.Player player) =>
        player is { nick.Length: <= LongestName, deck: { hr: { } herald, cards: { Length: > 0 } cards } }
        && (enumTeam)player.team is enumTeam.Blue or enumTeam.Red
        // [ would begin a colour code in a label
        && !player.nick.Contains('[')
        && cards.Append(herald).All(IsCardOfDeck);

    private static bool IsCardOfDeck(K.NetworkPackets.Card? card) =>
        card != null && IsCard(card.cardBaseId) && card.level >= 1 && card.level <= DB.Instance.GetMaxLevel(card.cardBaseId);

    private static string DigestOf(string text) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}
