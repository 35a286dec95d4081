/*
 * Holds the data that ForumGuild sends to the forum or gets from it. A derived class passes
 * ForumParameter a list of keys with empty values, and the constructor fills an ordered dictionary
 * from it, with those empty values or with values read from an answer. The properties store
 * nothing themselves: Get and Set reach the dictionary under the name of the calling property,
 * unless a key is given. A property's name is thus part of the data format, and renaming one
 * changes the key it uses.
 */
using System.Runtime.CompilerServices;
using VelmoraS.Internal;

namespace VelmoraS;

/// <summary>Kinds of articles in the publisher's forum.</summary>
public enum ForumArticleType
{
    /// <summary>
    /// Equals 0, the empty value of articleType, so a new article has this type until another is
    /// set.
    /// </summary>
    GuildmemberJoin,
    Notice,
    MemberlevelChange,
    Custom,
}

/// <summary>
/// ForumGuild.IsNews sends these by number, so inserting or reordering members would change what is
/// sent.
/// </summary>
public enum ForumCommunityType
{
    Official,
    Guild,
}

/// <summary>
/// The numbers are fixed and have gaps. The default value of the enum is 0, which is none of these
/// members, not even None.
/// </summary>
public enum ForumChannel
{
    None = -1,
    Facebook = 1,
    Google = 5,
    QQ = 9,
    Twitter = 12,
}

public enum ForumMemberLevel
{
    Staff,
    Normal,
}

/// <summary>Data for the forum. The members are stored by their keys, in the order in which they are sent.</summary>
public abstract class ForumParameter
{
    /// <summary>
    /// The constructor adds the listed keys, so a later Set on one of them replaces its value and
    /// keeps its place.
    /// </summary>
    private readonly OrderedDictionary<string, object?> values = [];

    /// <param name="told">Values from the forum. Null for a new object with empty values.</param>
    private protected ForumParameter(IDictionary<string, object?>? told, params (string Key, object Empty)[] members)
    {
        // The list of members decides what is stored, not the answer: other keys in the answer are
        // ignored. A key listed twice makes Add throw.
        foreach ((string key, object empty) in members)
            values.Add(key, told == null ? empty : Read(told, key, empty));
    }

    /// <summary>
    /// The type of the empty value chooses how the answer is read. For userSeq it is 0L, so GetLong
    /// is used. A plain 0 would lead to GetInt, and the property would then fail, because a boxed
    /// int can't be unboxed as a long.
    /// </summary>
    private static object? Read(IDictionary<string, object?> told, string key, object empty) =>
        empty switch
        {
            int => told.GetInt(key),
            long => told.GetLong(key),
            _ => told.GetString(key),
        };

    /// <summary>
    /// Returns a copy, so adding or replacing entries in it does not change this object.
    /// </summary>
    public OrderedDictionary<string, object?> ToDictionary() => new(values);

    public string ToJsonString() => Utils.ToJson(values);

    /// <summary>
    /// The compiler fills in the name of the calling property as key. A number must be read with
    /// exactly the type that was stored, because it is unboxed and not converted. A key that is not
    /// in the dictionary throws.
    /// </summary>
    private protected T? Get<T>([CallerMemberName] string key = "") => (T?)values[key];

    /// <summary>
    /// Does not check the key or the type. An unlisted key is appended as a new entry instead of
    /// throwing, and would then be sent too.
    /// </summary>
    private protected void Set(object? value, [CallerMemberName] string key = "") => values[key] = value;
}

public sealed class ForumArticleParameter(IDictionary<string, object?>? told = null)
    : ForumParameter(
        told,
        ("articleType", 0),
        (Nickname, ""),
        ("prevLevelName", ""),
        ("afterLevelName", ""),
        ("title", ""),
        ("content", "")
    )
{
    /// <summary>
    /// The key has a small n where the property nickName has a capital, so both accessors must pass
    /// it. The automatic key is not in the list, and reading it would throw.
    /// </summary>
    private const string Nickname = "nickname";

    /// <summary>
    /// Converted to int on the way in, so the stored value has the same type as the empty 0 and as
    /// a value read from an answer.
    /// </summary>
    public ForumArticleType articleType
    {
        get => (ForumArticleType)Get<int>();
        set => Set((int)value);
    }

    public string? nickName
    {
        get => Get<string>(Nickname);
        set => Set(value, Nickname);
    }

    public string? prevLevelName
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? afterLevelName
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? title
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? content
    {
        get => Get<string>();
        set => Set(value);
    }
}

public sealed class ForumCharacterParameter(IDictionary<string, object?>? told = null)
    : ForumParameter(
        told,
        ("characterId", ""),
        ("characterName", ""),
        ("characterImgUrl", ""),
        ("statusCd", ""),
        ("serverId", ""),
        ("serverName", ""),
        ("characterInfo", ""),
        ("guildId", "")
    )
{
    public string? characterId
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? characterName
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? characterImgUrl
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? statusCd
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? serverId
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? serverName
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? characterInfo
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? guildId
    {
        get => Get<string>();
        set => Set(value);
    }
}

public sealed class ForumGuildParameter(IDictionary<string, object?>? told = null)
    : ForumParameter(
        told,
        ("characterId", ""),
        ("guildId", ""),
        ("guildName", ""),
        ("guildMarkImgUrl", ""),
        ("guildDescription", ""),
        ("guildInfo", ""),
        ("guildMembers", ""),
        ("managerCharacterId", ""),
        ("guildMemberCount", 0)
    )
{
    public string? characterId
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? guildId
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? guildName
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? guildMarkImgUrl
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? guildDescription
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? guildInfo
    {
        get => Get<string>();
        set => Set(value);
    }

    /// <summary>
    /// One text, not a list, so the caller must put the members into a text before setting it.
    /// </summary>
    public string? guildMembers
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? managerCharacterId
    {
        get => Get<string>();
        set => Set(value);
    }

    /// <summary>
    /// The one number among the members. Its empty value is the int 0, which matches the type read
    /// here.
    /// </summary>
    public int guildMemberCount
    {
        get => Get<int>();
        set => Set(value);
    }
}

public sealed class ForumPlayerParameter(IDictionary<string, object?>? told = null)
    : ForumParameter(
        told,
        ("userSeq", 0L),
        ("playerSeq", 0L),
        ("gameCode", ""),
        ("playerId", ""),
        ("playerName", ""),
        ("guildId", ""),
        ("languageCd", ""),
        ("statusCd", ""),
        ("playerInfo", ""),
        ("memberSeq", 0L),
        (Image, ""),
        ("serverId", ""),
        ("serverName", ""),
        ("memberLevelCd", ""),
        ("characterList", "")
    )
{
    /// <summary>
    /// Key of playerImageUrl. It says Img where the property says Image, so the automatic key would
    /// not fit.
    /// </summary>
    private const string Image = "playerImgUrl";

    public long userSeq
    {
        get => Get<long>();
        set => Set(value);
    }

    public long playerSeq
    {
        get => Get<long>();
        set => Set(value);
    }

    public string? gameCode
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? playerId
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? playerName
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? guildId
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? languageCd
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? statusCd
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? playerInfo
    {
        get => Get<string>();
        set => Set(value);
    }

    public long memberSeq
    {
        get => Get<long>();
        set => Set(value);
    }

    public string? playerImageUrl
    {
        get => Get<string>(Image);
        set => Set(value, Image);
    }

    public string? serverId
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? serverName
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? memberLevelCd
    {
        get => Get<string>();
        set => Set(value);
    }

    public string? characterList
    {
        get => Get<string>();
        set => Set(value);
    }
}
