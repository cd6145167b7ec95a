namespace Client;

/// <summary>Edge or corner of an element that stays in place when its size changes.</summary>
public enum UIAlignment
{
    Center = 0,
    TopLeft = 1, TopCenter = 2, TopRight = 3,
    LeftCenter = 4, RightCenter = 5,
    BottomLeft = 6, BottomCenter = 7, BottomRight = 8,
    Custom = 9,
}
