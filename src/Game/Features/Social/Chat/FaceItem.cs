/*
 * Builds a picker of emoticons out of the ExpressionNode table and hands the code of a touched one
 * to its caller. Fill makes an item for each row of type 2, gives it that row through Info and
 * then the callback. ShowHandler draws the picture from the row, and a touch passes on the row's
 * id in braces, so row 2011 gives "{2011}", the form that SymbolsLabel turns back into a picture.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>An emoticon to choose: a touch writes its code.</summary>
public sealed class FaceItem : GUISingleItemList
{
    private const int Faces = 2, FramesPerSecond = 3;
    private const string Template = "Prefab/UIPanel/FaceItem";

    public GUISingleButton faceSprite;
    public ExpressionNode? node;

    /// <summary>Takes the code.</summary>
    public Action<string>? call;

    /// <summary>Fills a picker with all emoticons.</summary>
    public static List<FaceItem> Fill(SceneObject grid, Action<string> call)
    {
        var made = new List<FaceItem>();
        foreach (var row in QvDataNodeTable<ExpressionNode>.GetSingleton().DataNodeList?.Values.Where(static row =>
            row.type == Faces) ?? [])
        {
            // A prefab that yields no living FaceItem is passed over, so the list may be shorter
            // than the rows.
            if (GUIManager.Instance.CreatPrefab(Template, grid, null).Alive()?.GetComponent<FaceItem>() is not { } face)
                continue;
            face.Info(row);
            face.call = call;
            made.Add(face);
        }

        grid.GetComponent<Layout>()!.LayOutLater();
        return made;
    }

    /// <summary>
    /// Anything but an ExpressionNode, null included, leaves the earlier row in place.
    /// </summary>
    public override void Info(object? obj) => node = obj as ExpressionNode ?? node;

    protected override void InitItem()
    {
        base.InitItem();
        faceSprite.onClick = FaceSpriteOnclick;
    }

    protected override void ShowHandler()
    {
        if (node == null)
            return;
        faceSprite.spriteName = node.icon_name;
        if (node.facelenth <= 0)
            return;
        // An item that is shown again uses the animation it already has. A facelenth of 3 gives
        // four frames: the name itself, then the name with 1, 2 and 3 behind it.
        var moving = faceSprite.Object.GetOrAddComponent<SymbolAnimation>();
        moving.Rate = FramesPerSecond;
        moving.SetSpriteList(node.icon_name, node.facelenth);
    }

    private void FaceSpriteOnclick()
    {
        if (node != null)
            call?.Invoke("{" + node.id + "}");
    }
}
