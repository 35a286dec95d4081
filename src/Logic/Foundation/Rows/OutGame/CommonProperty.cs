namespace K.Logic;

/// <summary>
/// The columns that many tables for the screens outside of the battle have in common. <see cref="EMOTICON_PREFAB"/> is an exception: only
/// the table of emoticons has it.
/// </summary>
public class CommonProperty : IProperty<int>
{
    public int ID;
    public string NAME = "";
    public string ATLAS = "";
    public string IMAGE = "";
    public string DESC = "";
    public string EMOTICON_PREFAB = "";

    public virtual int GetKey() => ID;
}
