namespace Client;

/// <summary>The reasons for hiding a character or a weapon. It is visible while none of them applies.</summary>
public static class VisibleFlag
{
    public const int FADE = 2, HIDE = 4, DIE = 8, DISABLE = 16, ARM = 32, AIM = 64, SPARE = 128, HIDE_WEAPON = 256, BAG = 512;
}

/// <summary>The reasons for hiding a character's shadow.</summary>
public static class CircleNodeVisibleFlag
{
    public const int VISIBLE = 1, GRASS = 2, FADE = 4;
}
