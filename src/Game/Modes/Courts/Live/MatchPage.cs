using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// A page on the way into a live match. It isn't one of the panels: it is made from a template of its own, lies above whatever is
/// open, and goes with <see cref="CloseUI"/>. Without an interface there is no page, and nothing to show.
/// </summary>
public abstract class MatchPage
{
    private const string Folder = "Prefab/PVPTeam/";

    public readonly SceneObject? gameObject;

    protected MatchPage(string template)
    {
        if (Game.UiRoot is not { ActiveInTree: true } root
            || ResourceManager.Instance.LoadPrefab(Folder + template) is not { } pattern)
            return;
        gameObject = pattern.Copy();
        FerrowUtil.SetParent(gameObject, root);
        GUIManager.Instance.Set2Top(gameObject);
        GUIManager.Instance.CheckTransCover(gameObject.GetComponent<Panel>());
        LiveMatch.Page = this;
    }

    public bool IsThere => gameObject != null;

    /// <summary>Something has changed: the team, or what a hero wears.</summary>
    public virtual void Refresh()
    {
    }

    public virtual void CloseUI()
    {
        if (gameObject != null)
            gameObject.Destroy();
    }

    protected static void SetHead(SceneObject row, long skin) => FerrowUtil.GetIconAtlasBySindId(row.Find<Sprite>("Icon"), skin);

    protected static void SetText(SceneObject row, string label, string text) => row.Find<Label>(label).Text = text;

    protected static void Show(Sprite sprite, string? atlas, string? name) =>
        (sprite.Atlas, sprite.SpriteName) = (ResourceManager.Instance.GetUIAtlas(atlas), name ?? "");

    protected static string NameOf(SkinData? skin) => skin is null ? "" : TI18N.GetLang(skin.name).Replace(".", "");

    protected SceneObject Part(string path) => gameObject!.Find(path)!;

    protected T Part<T>(string path) where T : Component => Part(path).GetComponent<T>()!;

    protected void SetText(string label, string text) => Part<Label>(label).Text = text;

    protected void OnClick(string path, Action click)
    {
        if (Part(path).GetComponent<GUISingleButton>() is { } button)
            button.onClick = () => click();
        else
            Notices.Of(Part(path)).Click = _ => click();
    }

    /// <summary>Fills a list anew, with a row for each thing, named by its place.</summary>
    protected void Fill<T>(string list, string row, IEnumerable<T> things, Action<SceneObject, T> show)
    {
        var grid = Part<Grid>(list);
        foreach (var old in grid.Object.Children.ToArray())
            old.DestroyNow();
        var pattern = ResourceManager.Instance.LoadPrefab(Folder + row)!;
        foreach (var (at, thing) in things.Index())
        {
            var made = pattern.Copy(grid.Object);
            (made.Name, made.Active) = (at.ToString(CultureInfo.InvariantCulture), true);
            show(made, thing);
        }

        grid.LayOut();
        grid.Object.GetComponentAbove<ScrollView>().Alive()?.ResetPosition();
    }

    /// <summary>Two lists in one place, each with a tab: what lies in the shade isn't shown.</summary>
    protected void ShowTab(string tab, string other)
    {
        Part(tab + "/mark").Active = false;
        Part(other + "/mark").Active = true;
    }

    /// <summary>Opens the ready-made phrases, or closes them. The one that is touched comes to stand on the chat line.</summary>
    protected void TogglePhrases(string content, string list, string line, Action<string>? say = null)
    {
        var box = Part(content);
        box.Active = !box.Active;
        if (!box.Active)
            return;
        Fill(list, "QuickTalkItem",
            QvDataNodeTable<PVPQuickTalkTipsNode>.GetSingleton().DataNodeList!.Values.OrderBy(static phrase => phrase.id),
            (row, phrase) =>
        {
            row.GetComponent<Label>()!.Text = phrase.info ?? "";
            Notices.Of(row).Click = _ =>
            {
                SetText(line, phrase.info ?? "");
                TogglePhrases(content, list, line);
                say?.Invoke(phrase.info ?? "");
            };
        });
    }
}
