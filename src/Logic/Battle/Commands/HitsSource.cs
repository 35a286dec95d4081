using K.Logic.Tester;

namespace K.Infra;

/// <summary>Holds a replay. Part of the fixed names of the game; nothing uses it at present.</summary>
public sealed class HitsSource
{
    public readonly ReplayData _source;

    public HitsSource(ReplayData source)
    {
        _source = source;
    }
}
