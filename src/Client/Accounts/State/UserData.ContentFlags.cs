/*
 * Keeps a table of integer flags by key, which the getters read without asking the server. A
 * setter changes the table first and then sends it whole, because the request is built from the
 * table's current contents. Flags from the server are merged into the same table, and the reply to
 * a save changes nothing in it.
 */
using K.HTTP;
using K.NetworkPackets;

namespace RuneClash.Accounts;

// Flags that the server stores, so that they also apply on other computers. Each change sends all of them.
public sealed partial class UserData
{
    public OrderedDictionary<ContentPrefsKey, int> m_ContentProduceData = [];

    public OrderedDictionary<ContentPrefsKey, int> ContentProduceData => m_ContentProduceData;

    /// <summary>Takes the flags from the server. Those that this version of the game doesn't know are removed from the server.</summary>
    public void RecvContentProduceData(ContentProduce[]? list)
    {
        // Flags missing from the list keep their local values, since the table isn't cleared. If
        // an id occurs twice, the later entry counts.
        bool isAnyUnknown = false;
        foreach (ContentProduce mark in (list ?? []).Where(static mark => mark != null))
        {
            if (Enum.IsDefined((ContentPrefsKey)mark.id))
                m_ContentProduceData[(ContentPrefsKey)mark.id] = mark.result;
            else
                isAnyUnknown = true;
        }
        // The table never took in the unknown ids, so sending it whole leaves them out. One
        // request after the loop covers them all.
        if (isAnyUnknown)
            SendContentProduce();
    }

    public int GetContentPref(ContentPrefsKey key, int defaultValue) => m_ContentProduceData.GetValueOrDefault(key, defaultValue);

    /// <summary>
    /// Only a stored 1 counts as true, so a flag holding 2 reads as false. The default matters only
    /// while the key is absent: a stored 0 gives false even if the default is true.
    /// </summary>
    public bool GetContentPref(ContentPrefsKey key, bool defaultValue) => GetContentPref(key, defaultValue ? 1 : 0) == 1;

    public void SetContentPref(ContentPrefsKey key, bool value) => SetContentPref(key, value ? 1 : 0);

    public void SetContentPref(ContentPrefsKey key, int value)
    {
        m_ContentProduceData[key] = value;
        SendContentProduce();
    }

    /// <summary>
    /// Only sends a request. The local table keeps its flags, and the getters still return them.
    /// </summary>
    public static void ClearContentPref() => Send<ContentProduceSaveResponse>(new ContentProduceSaveRequest(), OnRecvContentproduceSave);

    public static bool OnRecvContentproduceSave(ContentProduceSaveResponse response) => true;

    public static ContentPrefsKey GetArenaFirstShowInfoKey(GAME_TYPE type) =>
        type switch
        {
            GAME_TYPE.Arena_draft => ContentPrefsKey.ARENA_FIRST_SHOW_INFO_DRAFT,
            GAME_TYPE.Arena_sealed => ContentPrefsKey.ARENA_FIRST_SHOW_INFO_SEALED,
            GAME_TYPE.Arena_standard => ContentPrefsKey.ARENA_FIRST_SHOW_INFO_STANDARD,
            GAME_TYPE.Arena_sealed_trial => ContentPrefsKey.ARENA_FIRST_SHOW_INFO_SEALED_TRIAL,
            _ => ContentPrefsKey.None,
        };

    private void SendContentProduce() =>
        Send<ContentProduceSaveResponse>(
            new ContentProduceSaveRequest([
                .. m_ContentProduceData.Select(static mark => new ContentProduce { id = (int)mark.Key, result = mark.Value }),
            ]),
            OnRecvContentproduceSave
        );
}
