using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A button of the town that leads to a panel and needs no code of its own. It is there once its function is open.</summary>
public sealed class PanelWay : Component
{
    public UIPanelID panel;

    /// <summary>A row of the table of functions; 0 is always open.</summary>
    public int function;

    /// <summary>The panel covers the screen; otherwise it opens above the town.</summary>
    public bool isPage;

    public void ShowIfOpen() => Object.Active = function == 0 || CityWays.IsOpen(function);

    protected override void OnCreated() => GetComponent<GUISingleButton>()!.onClick = Enter;

    private void Enter()
    {
        if (function != 0 && !CityWays.Enter(function))
            return;
        if (isPage)
            CityWays.Open(panel);
        else
            CityWays.OpenBeside(panel);
    }
}
