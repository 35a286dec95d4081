using K.HTTP;

namespace RuneClash.Accounts;

// All emoticons of the game, also those that the player doesn't own. `state` tells whether he owns an emoticon, and whether it is in
// one of his quick slots.
public sealed partial class UserData
{
    public List<Emoticon> emoticons = [];

    public List<Emoticon> GetAllEmoticon() => emoticons;

    /// <summary>Marks these emoticons as owned. Others keep their state, because most replies contain only new emoticons.</summary>
    public void SetEmoticon(Emoticon[]? datas)
    {
        if (datas == null)
            return;
        foreach (Emoticon data in datas)
            emoticons.Find(own => own.emoticonId == data?.emoticonId)?.state = (int)EmoticonDataState.Own;
        RefreshMainUIBadge();
    }

    /// <summary>Sets which of the player's emoticons are in his quick slots, and in which order.</summary>
    public void SetEquipedEmoticon(Emoticon[]? equipedEmoticons)
    {
        if (equipedEmoticons == null)
            return;
        foreach (Emoticon own in emoticons.Where(static own => own.state != (int)EmoticonDataState.NotOwn))
        {
            Emoticon? place = Array.Find(equipedEmoticons, equipped => equipped != null && equipped.emoticonId == own.emoticonId);
            own.state = (int)(place == null ? EmoticonDataState.Own : EmoticonDataState.Equiped);
            own.index = place?.index ?? 0;
        }
    }

    public List<Emoticon> GetEquipedEmoticons() =>
        [.. emoticons.Where(static own => own.state == (int)EmoticonDataState.Equiped).OrderBy(static own => own.index)];

    public List<Emoticon> GetOwnedUnEquipEmoticons() =>
        [.. emoticons.Where(static own => own.state == (int)EmoticonDataState.Own).OrderBy(static own => own.index)];

    public static int SortByIndex(Emoticon a, Emoticon b) => a.index.CompareTo(b.index);

    public bool IsEquipedEmoticon(int emoticonId) =>
        emoticons.Find(own => own.emoticonId == emoticonId) is { state: (int)EmoticonDataState.Equiped };

    /// <summary>
    /// Returns the emoticons that the player could have got from this year's Lumen Passes, but doesn't own.
    /// </summary>
    /// <param name="seasonGroupId">The last season that counts. The first season of each year has the number 1.</param>
    public List<Emoticon> GetPreviousLumenPassEmoticon(int seasonGroupId) =>
        emoticons.FindAll(own =>
            own.state == (int)EmoticonDataState.NotOwn
            && DB.Instance.FindEmoticonProperty(own.emoticonId) is { LUMENPASS_GROUP_ID: not 0 } row
            && row.LUMENPASS_GROUP_ID <= seasonGroupId
        );

    /// <summary>Creates all emoticons, and marks those that the player owns.</summary>
    private void MakeEmoticons(Emoticon[]? owned)
    {
        emoticons = [.. DB.Instance.emoticonTable.Values.Select(static row => new Emoticon { emoticonId = row.ID, SortId = row.SORT })];
        SetEmoticon(owned);
    }
}
