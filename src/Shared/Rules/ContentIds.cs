namespace Common;

// Ids of content that the code treats specially. ./play check verifies that all of them exist. Const has a few more.

/// <summary>Class ids of toys, weapons and other entities.</summary>
public static class ClassIds
{
    public const int Crumb = 500, Cookie = 501, Plaster = 503, Heart = 504;
    public const int Bomb = 308, Crate = Const.SUPPLY_BOX_CLASS_ID;
    public const int LunchBox = 517, Firework = 518, FlyingCarpet = 519, Marble = 560, Star = 561, BigStar = 562;
    public const int PresentPlane = 748, WoodenBox = 900, ToyBox = 902;
}

/// <summary>Ids of effects. An effect is a template with a number as its name.</summary>
public static class EffectIds
{
    /// <summary>The effect of a skill or status, if it has one, has the id of the skill or status plus this number.</summary>
    public const int Offset = 20000;

    /// <summary>Returns the id of the effect of a skill or status, or 0 if it has none.</summary>
    public static int Of(int id) => ConfigCheck.HasEffect(id + Offset) ? id + Offset : 0;
}

/// <summary>Ids of statuses in status_list.json.</summary>
public static class StatusIds
{
    public const int Burning = 21015, NightFog = 21016, Wet = 21017, Swimming = 21018, OnIce = 21026, InOil = 21027;

    public const int StunImmunity = 21019, SpawnProtection = 21022, Unstoppable = 21042;
}
