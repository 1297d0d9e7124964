using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A panel between whose places heroes are carried.</summary>
internal interface ILineUpTable
{
    /// <summary>The place under a point of the screen, by its slot or its figure; -1 where there is none.</summary>
    int PlaceAt(Vector2 point);

    /// <summary>Whether a hero who is let go there leaves the line-up.</summary>
    bool IsHeroList(Vector2 point);

    /// <summary>Where a slot lies, to be marked.</summary>
    SceneObject SlotOf(int place);

    /// <summary>Where the hero stands; -1 for one who isn't in.</summary>
    int PlaceOf(HeroData hero);

    /// <summary>Puts the hero there; who stood there takes the hero's former place.</summary>
    void Put(HeroData hero, int place);

    void Remove(HeroData hero);
}

/// <summary>
/// The hand with which the player carries heroes: over the stage the figure itself hangs from it, elsewhere the hero's head.
/// </summary>
public sealed class ItemEmbattleDrag : Component
{
    private const string Heads = "UIHeroHead";

    /// <summary>The head, and what marks the place below.</summary>
    public Sprite head;
    public SceneObject marker;

    /// <summary>Shines where a hero has taken their place.</summary>
    public SceneObject placed;

    /// <summary>Over it one sees figures.</summary>
    public SceneObject stageArea;

    private ILineUpTable table;
    private HeroData? hero;

    /// <summary>Pressed, and not yet drawn out of their list.</summary>
    private HeroData? waiting;
    private ScrollView? list;
    private int stand = -1;

    /// <summary>
    /// Lets the player take a hero by this object. From a list that scrolls they are drawn out sideways: until then the list
    /// moves.
    /// </summary>
    internal void Watch(SceneObject handle, Func<HeroData?> whose)
    {
        var notices = Notices.Of(handle);
        notices.DragStart = _ =>
        {
            (waiting, list) = (whose(), handle.GetComponentAbove<ScrollView>());
            if (list == null || MathF.Abs(TouchRouter.Touch.TotalDelta.X) >= MathF.Abs(TouchRouter.Touch.TotalDelta.Y))
                Take();
        };
        notices.DragEnd = _ => Drop();
    }

    protected override void OnCreated() => table = (ILineUpTable)Object.GetComponentAbove<GUIBase>()!;

    protected override void OnFrame()
    {
        if (waiting != null && !table.IsHeroList(TouchRouter.Touch.Position))
            Take();
        if (hero != null)
            Move();
    }

    protected override void OnDisabled() => LetGo();

    private void Take()
    {
        (hero, waiting) = (waiting, null);
        if (hero == null)
            return;
        TouchRouter.Touch.ClickRule = ClickRule.Never;
        list.Alive()?.Press(false);
        (head.Atlas, head.SpriteName) = (ResourceManager.Instance.GetUIAtlas(Heads), hero.heroSkin?.iconName ?? "");
    }

    private void Move()
    {
        var point = TouchRouter.Touch.Position;
        var place = table.PlaceAt(point);
        marker.Active = place >= 0;
        if (place >= 0)
            marker.Position = table.SlotOf(place).Position;

        var isOverStage = HeroEmbattlePos.instance != null && stageArea.GetComponent<HitArea>()!.Contains(point);
        head.Object.Active = !isOverStage;
        head.Object.Position = ScreenSpace.ToWorld(point);
        if (isOverStage)
            CarryFigure(point);
        else
            PutFigureBack();
    }

    private void CarryFigure(Vector2 point)
    {
        var stage = HeroEmbattlePos.instance!;
        if (stand < 0)
        {
            stand = table.PlaceOf(hero!) is >= 0 and var own && stage.Has(own) ? own : HeroEmbattlePos.Hand;
            if (stand == HeroEmbattlePos.Hand)
                stage.Show(stand, hero);
        }

        stage.Carry(stand, point);
    }

    private void PutFigureBack()
    {
        if (stand >= 0 && HeroEmbattlePos.instance.Alive() is { } stage)
        {
            stage.PutBack(stand);
            stage.Show(HeroEmbattlePos.Hand, null);
        }

        stand = -1;
    }

    private void Drop()
    {
        waiting = null;
        if (hero is not { } carried)
            return;
        var point = TouchRouter.Touch.Position;
        LetGo();
        if (table.PlaceAt(point) is >= 0 and var place)
        {
            table.Put(carried, place);
            if (table.PlaceOf(carried) == place)
                ShineAt(place);
        }
        else if (table.IsHeroList(point))
        {
            table.Remove(carried);
        }
    }

    private void ShineAt(int place)
    {
        placed.Active = false;
        placed.Position = table.SlotOf(place).Position;
        placed.Active = true;
    }

    private void LetGo()
    {
        PutFigureBack();
        (hero, waiting) = (null, null);
        if (head != null)
            head.Object.Active = false;
        if (marker != null)
            marker.Active = false;
    }
}
