namespace K.Logic;

/// <summary>
/// The random numbers that the rules of one match use. They are generated from the match's seed and used in order, so they are the same on
/// all clients. After the last number the first one follows again.
/// </summary>
public sealed class RandomTable
{
    private const int Length = 512;
    private const int Modulus = 0x0FFFFFFF;

    public GameMain gameMain_ = null!;
    public int[] randomTable = new int[Length];

    [SameEverywhere]
    public int randomIndex;

    public void CreateTable(int _randomSeed, GameMain _gameMain)
    {
        gameMain_ = _gameMain;
        Random random = new(_randomSeed);
        for (int i = 0; i < randomTable.Length; i++)
            randomTable[i] = random.Next() % Modulus;
        randomIndex = 0;
    }

    public int Random()
    {
        if (randomIndex >= randomTable.Length)
            randomIndex = 0;
        return randomTable[randomIndex++];
    }

    public int RandomRange(int min, int max) => max - min <= 0 ? min : min + (Random() % (max - min));

    public int RandomRangeIncludeMax(int min, int max)
    {
        int count = max + 1 - min;
        return count <= 0 ? min : min + (Random() % count);
    }

    public void Release() => gameMain_ = null!;
}
