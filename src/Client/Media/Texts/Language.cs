namespace VelmoraS;

/// <summary>The publisher's numbers of languages.</summary>
public enum Language
{
    None,
    Korean,
    Japanese,
    English,
    Thai,
    SimplifiedChinese,
    TraditionalChinese,
    Turkish,
    Arabic,
    French,
    Italian,
    German,
    Spanish,
    Portuguese,
    Indonesian,
    Russian,
    Dutch,
    Vietnamese,
}
