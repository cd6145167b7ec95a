namespace Common;

public static partial class Formula
{
    public static int Bool2Int(bool value) => value ? 1 : -1;

    /// <summary>Returns the minimum number of seconds between two attempts to catch something.</summary>
    public static float CATCH_CD(Dictionary<PropType, int>? props) => GetFloatProp(props, PropType.CatchCd);

    public static float CATCH_RANGE_SCALE(Dictionary<PropType, int>? props) => GetFloatProp(props, PropType.CatchRangeScale);

    public static int ADDITION_COUNT_DOWN(Dictionary<PropType, int>? props) => (int)GetFloatProp(props, PropType.AddictionCountDown);

    public static float COUNT_DOWN_CRAZY_SCALE(Dictionary<PropType, int>? props) => GetFloatProp(props, PropType.CountdownCrazyScale) - 1;

    public static bool PENETRATE(Dictionary<PropType, int>? props, bool penetrate) => penetrate || GetBoolProp(props, PropType.Penetrate);

    public static float DAMAGE_SCALE_BY_SYRINGE_CAPACITY(float capacityScale) => capacityScale;

    public static int KILL_MONEY_FREEFIGHT(int level, bool killer, int hp) => 0;

    public static int AWARD_HIDESCORE_TEAM(int enemyAiAdd, GameStyle style, int rank, bool end, bool win) => 0;

    public static int AWARD_HIDESCORE_ARENA(int enemyAiAdd, GameStyle style, int rank, bool end, bool win) => 0;

    public static int AWARD_HIDESCORE_C4(int enemyAiAdd, GameStyle style, int rank, bool end, bool win) => 0;

    public static int AWARD_HIDESCORE_VUDUR(int enemyAiAdd, GameStyle style, int rank, bool end, bool win) => 0;

    /// <summary>Returns the experience that a character gets when it respawns during a match.</summary>
    public static int CalcReliveExp(int level) => 0;

    /// <summary>Returns the change that a weapon's kits make to a property, or 0 if there is none.</summary>
    public static int GetWeaponKitProp(WeaponEntity? weapon, PropType type) => weapon?.KitPropDict.GetValueOrDefault(type) ?? 0;
}
