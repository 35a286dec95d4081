/*
 * Shows the decorations that match a colour, one list entry per colour. InitColorContainor has to
 * run first, because showing and hiding only reach the objects it collects in each entry.
 * CheckColorContainor adds matching entries and hides none, so ResetColorContainor is needed
 * before it to replace a colour. Templates are copied only for the colour given to
 * InitColorContainor, so another colour needs a new call of it.
 */
namespace RuneClash.Battle;

/// <summary>Decorations for different colours. Only those in one colour are shown. Callers pass the colour of a player's Herald.</summary>
public sealed class ColorObjectsContainor : Component
{
    public enumQuality allowQuality = enumQuality.Low;
    public List<ColorContainor> ColorContainorList = [];

    private bool IsAllowed => UserData.IsAllowVisible((int)allowQuality);

    /// <summary>Hides all decorations. If they are templates, those in this colour are copied first.</summary>
    public void InitColorContainor(enumCardColor color)
    {
        if (!IsAllowed)
            return;
        foreach (ColorContainor containor in ColorContainorList)
        {
            // Has to come before hiding, since SetActiveObjects works on the array filled here and
            // new copies must be hidden too.
            containor.InstantiateObjects(color);
            containor.SetActiveObjects(false);
        }
    }

    public void ResetColorContainor()
    {
        if (!IsAllowed)
            return;
        foreach (ColorContainor containor in ColorContainorList)
            containor.SetActiveObjects(false);
    }

    public void CheckColorContainor(enumCardColor color)
    {
        if (!IsAllowed)
            return;
        foreach (ColorContainor containor in ColorContainorList)
            if (ColorContainor.IsEqualColor(containor.color, color))
                containor.SetActiveObjects(true);
    }

    [Authored]
    public sealed class ColorContainor
    {
        public enumCardColor color;

        /// <summary>True when <see cref="targetObjects"/> are templates, which have to be copied.</summary>
        public bool isNeedInstance;
        public Transform? targetRoot;
        public SceneObject?[]? targetObjects;

        /// <summary>
        /// Holds either copies made by this entry or the objects of targetObjects themselves,
        /// depending on isNeedInstance. It is null until InstantiateObjects runs, and single slots
        /// can be null.
        /// </summary>
        private SceneObject?[]? instanceObjects;

        public int instanceObjectsCount => instanceObjects?.Length ?? 0;

        /// <summary>Compares single colours exactly. All combinations of several colours count as equal.</summary>
        public static bool IsEqualColor(enumCardColor standardColor, enumCardColor compareColor)
        {
            // With the values 1, 2 and 4 as single colours, 1 and 2 differ, 3 and 5 are equal as
            // combinations, and 3 never equals 1.
            bool isPure = IsPure(standardColor);
            return isPure == IsPure(compareColor) && (!isPure || standardColor == compareColor);
        }

        public void InstantiateObjects(enumCardColor wanted)
        {
            // Only copies may be destroyed. Without templates the array holds the original
            // objects, which are needed again below.
            if (isNeedInstance)
                foreach (SceneObject? old in instanceObjects ?? [])
                    Engine.DestroyNow(old);
            instanceObjects = null;
            if (targetObjects == null)
                return;
            // Keeps the length of targetObjects. Slots stay null for missing targets and for
            // templates of another colour, and instanceObjectsCount counts them as well.
            instanceObjects = new SceneObject?[targetObjects.Length];
            bool isWanted = IsEqualColor(color, wanted);
            for (int i = 0; i < targetObjects.Length; i++)
            {
                if (targetObjects[i].OrNone() is not { } target)
                    continue;
                if (!isNeedInstance)
                {
                    instanceObjects[i] = target;
                }
                else if (isWanted)
                {
                    SceneObject copy = Engine.Copy(target, targetRoot.OrNone());
                    // Places the copy at the origin of targetRoot, whatever offset and scale the
                    // template had. Its rotation isn't reset.
                    copy.Transform.LocalPosition = Vec3.Zero;
                    copy.Transform.LocalScale = Vec3.One;
                    instanceObjects[i] = copy;
                }
            }
        }

        public void SetActiveObjects(bool active)
        {
            foreach (SceneObject? obj in instanceObjects ?? [])
                obj.Show(active);
        }

        /// <summary>
        /// Subtracting 1 and masking removes the lowest set bit: 4 &amp; 3 is 0, so 4 is pure, but
        /// 6 &amp; 5 is 4. The value 0 also counts as pure.
        /// </summary>
        private static bool IsPure(enumCardColor color) => (color & (color - 1)) == 0;
    }
}
