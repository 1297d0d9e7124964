using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The rows of a list of runes, in the panel's "Scroll View/Grid". They are named by their place, and used again.
/// </summary>
/// <param name="template">What a row is made of.</param>
/// <param name="fill">Shows a rune on a row.</param>
internal sealed class RuneRows(string template, Action<SceneObject, InscriptionData> fill)
{
    private readonly List<SceneObject> _goList = [];
    private ScrollView scrollView;
    private Layout grid;

    public void Find(SceneObject panel)
    {
        scrollView = panel.Find<ScrollView>("Scroll View");
        grid = panel.Find<Layout>("Scroll View/Grid");
    }

    /// <summary>Shows the runes from the first one on.</summary>
    public void Show(List<InscriptionData> runes, Action<int> click)
    {
        if (ResourceManager.Instance.LoadPrefab(template) is not { } row)
            return;
        while (_goList.Count < runes.Count)
            _goList.Add(Make(row, click));
        foreach (var (index, place) in _goList.Index())
        {
            place.Active = index < runes.Count;
            if (place.Active)
                fill(place, runes[index]);
        }

        grid.LayOut();
        scrollView.ResetPosition();
    }

    /// <summary>Shows one rune anew.</summary>
    public void Refill(int index, InscriptionData rune) => fill(_goList[index], rune);

    private SceneObject Make(SceneObject row, Action<int> click)
    {
        var index = _goList.Count;
        var made = GUIManager.Instance.CreatPrefab(row, grid.Object, null)!;
        made.Name = $"{index}";
        made.GetOrAddComponent<GUISingleSprite>().onClick = () => click(index);
        return made;
    }
}
