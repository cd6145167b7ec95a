namespace Common;

// Content that code names, since it does something particular with it. ./play check looks up every number; a few more stand in Const.

/// <summary>Classes of toys, weapons and things.</summary>
public static class ClassIds
{
    public const int Crumb = 500, Cookie = 501, Plaster = 503, Heart = 504;
    public const int Bomb = 308, Crate = Const.SUPPLY_BOX_CLASS_ID;
    public const int LunchBox = 517, Firework = 518, FlyingCarpet = 519, Coin = 560, Star = 561, BigStar = 562;
    public const int PresentPlane = 748, WoodenBox = 900, ToyBox = 902;
}

/// <summary>Effects are templates named by numbers.</summary>
public static class EffectIds
{
    /// <summary>
    /// The effect of a skill or status has its number and this; not each of them has one. From the second number on stand those that others
    /// name.
    /// </summary>
    public const int Offset = 20000, Free = 45000;
}

/// <summary>Statuses, which status_list.json holds.</summary>
public static class StatusIds
{
    public const int Burning = 21015, NightFog = 21016, Wet = 21017, Swimming = 21018, OnIce = 21026, InOil = 21027;

    /// <summary>Can't get dizzy; can't be hurt; can't be stopped.</summary>
    public const int StunImmunity = 21019, SpawnProtection = 21022, Unstoppable = 21042;
}
