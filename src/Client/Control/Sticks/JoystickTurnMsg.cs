using System.Numerics;
using Engine;

namespace Client;

/// <summary>Reports where the player turns the character by dragging buttons. Directions are (right, 0, up) on the screen.</summary>
public sealed class JoystickTurnMsg : Component
{
    public List<DragSkillButton> myBtnList = [];

    public static JoystickTurnMsg? Instance { get; private set; }

    public event Action<Vector3>? OnTurn;
    public event Action? OnTurnEnd;

    protected override void WhenCreated()
    {
        Instance = this;
        foreach (var button in myBtnList)
        {
            button.OnButtonDrag += (_, pointer) => OnTurn?.Invoke(GetDragOffset(pointer));
            button.OnButtonDragEnd += () => OnTurnEnd?.Invoke();
        }
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Returns how far a pointer has moved since it was pressed.</summary>
    internal static Vector3 GetDragOffset(PointerEvent pointer) =>
        new(pointer.Position.X - pointer.PressPosition.X, 0, pointer.Position.Y - pointer.PressPosition.Y);
}
