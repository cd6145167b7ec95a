namespace Client;

/// <summary>Type of the mask between a window and everything behind it.</summary>
public enum WinMaskType
{
    None = 0,

    /// <summary>Dims everything behind the window.</summary>
    Mask = 1,

    /// <summary>Only catches clicks.</summary>
    InvisibleMask = 2,

    /// <summary>Dims only slightly, so that the game stays visible.</summary>
    FakeBlurMask = 3,
}
