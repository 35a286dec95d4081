using K.Logic.Tester;

namespace K.Infra;

public sealed class HitsSource
{
    public readonly ReplayData _source;

    public HitsSource(ReplayData source)
    {
        _source = source;
    }
}
