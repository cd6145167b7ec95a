namespace Client;

/// <summary>Which of the waiting windows opens first: the lowest number.</summary>
public enum OrderedPopupPriority
{
    High = 0,
    Normal = 1,
    Low = 2,
}
