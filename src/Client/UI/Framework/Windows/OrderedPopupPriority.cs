namespace Client;

/// <summary>Priority of queued windows. The lowest number opens first.</summary>
public enum OrderedPopupPriority
{
    High = 0,
    Normal = 1,
    Low = 2,
}
