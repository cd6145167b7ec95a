using Engine;

namespace Client;

/// <summary>Lets keys stand for a button while its window is uppermost: Escape closes, Enter does what the window asks for.</summary>
public sealed class AnswerKey : Component
{
    public Button myButton;
    public List<Key> myKeys = [];
}
