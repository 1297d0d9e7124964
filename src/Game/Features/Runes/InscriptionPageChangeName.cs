using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Gets the name that the player has typed.</summary>
public delegate void ChangeInscriptionName(string name);

/// <summary>Asks for a name: of a rune page, or of a set of gear.</summary>
public sealed class InscriptionPageChangeName : Singleton<InscriptionPageChangeName>
{
    private const string Path = "Prefab/UIPanel/InscriptionPageChangeName";

    /// <summary>The open box; none when it is closed.</summary>
    public SceneObject? objPanle;

    private GUISingleInput nicknameInput;
    private ChangeInscriptionName? ensureCall;

    public void InitUI(string? name, ChangeInscriptionName? call)
    {
        if (Box.Open(Path) is not { } box)
            return;
        objPanle = box;
        nicknameInput = box.Find<GUISingleInput>("NicknameInput");
        nicknameInput.text = name ?? "";
        ensureCall = call;
        box.Find<GUISingleButton>("SureBtn").onClick = OnSure;
        box.Find<GUISingleButton>("CanCelBtn").onClick = Close;
    }

    /// <summary>Gives a rune page another name, unless one is being typed already.</summary>
    internal void Rename(InscriptionData page)
    {
        if (objPanle == null && page.Name.Length > 0)
            InitUI(page.Name,
                name => RunePanels.Send(MessageID.runes_edit_page_req, new JsonMap { ["arg1"] = page.Id, ["arg2"] = name }));
    }

    private void OnSure()
    {
        var name = nicknameInput.text;
        Close();
        if (name.Length > 0)
            ensureCall?.Invoke(name);
    }

    private void Close()
    {
        if (objPanle != null)
            Box.Close(objPanle);
        objPanle = null;
    }
}
