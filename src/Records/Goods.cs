namespace K.HTTP;

/// <summary>A reward, or a package of rewards. Packages can contain other packages.</summary>
public partial class IGoods
{
    public Reward? reward;
    public int reason;
    public int mailId;

    /// <summary>The content of a package. Null for a single reward.</summary>
    public virtual IReadOnlyList<IGoods>? p => null;
}

public partial class IGoods<T> : IGoods
    where T : IGoods
{
    public T[]? pack;

    public override IReadOnlyList<IGoods>? p => pack;
}

public class Goods : IGoods<Goods2> { }

public class Goods2 : IGoods<Goods3> { }

public class Goods3 : IGoods<Goods4> { }

public class Goods4 : IGoods { }
