namespace Client;

/// <summary>Why a character or a weapon isn't seen. It is seen when no reason is left.</summary>
public static class VisibleFlag
{
    public const int FADE = 2, HIDE = 4, DIE = 8, DISABLE = 16, ARM = 32, AIM = 64, SPARE = 128, HIDE_WEAPON = 256, BAG = 512;
}

/// <summary>Why a character has no shadow.</summary>
public static class CircleNodeVisibleFlag
{
    public const int VISIBLE = 1, GRASS = 2, FADE = 4;
}
