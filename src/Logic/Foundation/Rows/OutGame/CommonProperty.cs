namespace K.Logic;

/// <summary>What most rows around the battle share: a number, a name, a picture and a text.</summary>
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
