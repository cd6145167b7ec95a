namespace Client;

/// <summary>What lies between a window and all that is behind it.</summary>
public enum WinMaskType
{
    None = 0,

    /// <summary>Dims what lies behind.</summary>
    Mask = 1,

    /// <summary>Only catches clicks.</summary>
    InvisibleMask = 2,

    /// <summary>Dims a little, so that the game stays in view.</summary>
    FakeBlurMask = 3,
}
