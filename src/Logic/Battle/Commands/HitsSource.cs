using K.Logic.Tester;

namespace K.Infra;

/// <summary>Holds a replay. Nothing uses it at present.</summary>
public sealed class HitsSource
{
    public readonly ReplayData _source;

    public HitsSource(ReplayData source)
    {
        _source = source;
    }
}
