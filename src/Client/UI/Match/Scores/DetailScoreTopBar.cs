using Engine;

namespace Client;

/// <summary>Opens and closes the score table, by dragging it or by a click on its arrow. It also closes at the end of the match.</summary>
public sealed class DetailScoreTopBar : GameUIBase
{
    public DragPanelUI myDragUI;
    public SceneObject myArrowIcon, myClickArea;
    public Popover myBeside;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        this.Listen(myDragUI, nameof(myDragUI.MoveEndEvent), () => Show(IsOpen));
        this.Listen(myBeside, nameof(myBeside.Closing), () => Slide(open: false));
        myClickArea.WhenClicked(() => Slide(!IsOpen));
    }

    public override void Init()
    {
        var game = MeManager.MainGame!;
        this.Listen(game, nameof(game.OnGameComplete), () => Slide(open: false));
    }

    bool IsOpen => myDragUI.Position.Y >= 0.5f;

    void Slide(bool open)
    {
        Show(open);
        myDragUI.MovePanel(new(0, open ? -1 : 1));
    }

    /// <summary>Points the arrow in the direction in which the table will move.</summary>
    void Show(bool isOpen)
    {
        myArrowIcon.LocalAngles = new(0, 0, isOpen ? 0 : 180);
        myBeside.Enabled = isOpen;
    }
}
