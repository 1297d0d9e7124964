/*
 * Opens one of the game's message boxes by name, with sample text in it. Open checks the name,
 * makes the UI root and a Game component, and leaves the box's action to a callback of that
 * component, which first stops the game's own routines.
 */
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>The game's boxes with something in them.</summary>
internal static class BoxPage
{
    /// <summary>
    /// The values are delegates, so no box is touched before its name is chosen. The keys are also
    /// what the error lists.
    /// </summary>
    private static readonly Dictionary<string, Action> Boxes = new()
    {
        ["question"] = () =>
        UIPopUp.Instance.InitUI("Leave the guild? You can join another one tomorrow.", UIPopupType.EnSureAndCancel, "Leave",
            "Stay", null, null, 0),
        ["notice"] = () =>
        UIPopUp.Instance.InitUI("Your team has left without you.", UIPopupType.OnlyEnSure, "Oh well", "", null, null, 0),
        ["cost"] = () =>
        HintBox.Instance.InitUI("Spend [FFC845]50 diamonds[-] to look for new goods?", null, null, "Spend", "Keep them"),
        ["prompt"] = () => Control.ShowGUI(UIPanelID.UIPromptBox, ["The password has at least 8 characters"]),
        ["message"] = () => Control.Tip("Not enough gold"),
        ["power"] = () => FightTipModel.Instance.InitUI(12480, 12840, "Fight power"),
        ["words"] = () => CommBombUIMgr.Instance(null).ShowUI(["Everyone is here"]),
    };

    public static void Open(string name)
    {
        // Looked up before anything is made, so a wrong name leaves no root and no game behind.
        if (!Boxes.TryGetValue(name, out var open))
            throw new ArgumentException($"There is no box \"{name}\", only {string.Join(", ", Boxes.Keys)}");
        UiRoot.Make();
        var game = new SceneObject("Game").AddComponent<Game.Game>();
        game.CallLater(() =>
        {
            game.StopAllRoutines(); // else it asks for newer versions, and says that it can't
            open();
        }, 0);
    }
}
