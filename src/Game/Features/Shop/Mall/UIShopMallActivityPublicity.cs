using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Large pictures, one at a time. They move on by themselves, there and back, or with the player's finger.</summary>
public sealed class UIShopMallActivityPublicity : Component
{
    private const float Pause = 3;

    public ScrollView scroview;
    public CentreOnChild centre;
    public Grid grid;
    public SceneObject curPoint;
    public Picture[] texUIList = [];
    public SceneObject[] pointList = [];

    /// <summary>Width of a picture.</summary>
    public int moveDistance = 796;

    private ShopMallCommodityData[] shown = [];
    private int loopIndex;

    /// <summary>1 to the next, -1 to the one before.</summary>
    private int direction = 1;

    /// <summary>Begins with the first picture.</summary>
    public void SetActivityPublicityUIData()
    {
        var pictures = UIShopMallDataAssemble.Instance.activityPublicityDataList
            .Select(static offer => (Offer: offer, Texture: Control.GetTexture2D(offer.actiPublicityIconName)))
            .Where(static one => one.Texture != null).Take(texUIList.Length).ToArray();
        shown = [.. pictures.Select(static one => one.Offer)];
        foreach (var (place, widget) in texUIList.Index())
        {
            widget.Object.Active = pointList[place].Active = place < pictures.Length;
            widget.Object.LocalPosition = new Vector3(place * moveDistance, 0, 0);
            if (place < pictures.Length)
                widget.Texture = pictures[place].Texture;
        }

        grid.LayOut();
        (loopIndex, direction) = (0, 1);
        scroview.ResetPosition();
        Mark();
        Wait();
    }

    /// <summary>The player drags: to the right comes the picture before.</summary>
    public void SetActivityPublicitySlideDir(float delta)
    {
        CancelCalls(ExcuteMoveing);
        if (delta != 0)
            direction = delta > 0 ? -1 : 1;
    }

    /// <summary>The player lets go. At an end the picture stays.</summary>
    public void OnSlideFinish()
    {
        if (shown.Length > 0)
            MoveTo(Math.Clamp(loopIndex + direction, 0, shown.Length - 1));
        Wait();
    }

    /// <summary>Goes to the department of what the picture shows.</summary>
    public void JumpShopMallTabByActiviPublicityData()
    {
        if (shown.ElementAtOrDefault(loopIndex) is { } offer)
            UIShoppingMallModel.instance.Alive()?.ChangeMallTabEntrance((MallTabBtnType)offer.commodityType);
    }

    private void Wait()
    {
        CancelCalls(ExcuteMoveing);
        if (shown.Length > 1)
            CallEvery(ExcuteMoveing, Pause, Pause);
    }

    private void ExcuteMoveing()
    {
        if (loopIndex + direction < 0 || loopIndex + direction >= shown.Length)
            direction = -direction;
        MoveTo(loopIndex + direction);
    }

    private void MoveTo(int place)
    {
        loopIndex = place;
        centre.CentreOn(texUIList[place].Object, tell: false);
        Mark();
    }

    private void Mark() => curPoint.Position = pointList[loopIndex].Position;
}

/// <summary>Where the player touches the large pictures.</summary>
public sealed class UIMallSlideActivityPubility : Component
{
    public UIShopMallActivityPublicity shopMallActiviPublicity;

    protected override void OnCreated()
    {
        var notices = Notices.Of(Object);
        notices.Click = _ => shopMallActiviPublicity.JumpShopMallTabByActiviPublicityData();
        notices.Drag = (_, delta) =>
        {
            // Whoever pushes a picture aside doesn't want to go where it leads.
            TouchRouter.Touch.ClickRule = ClickRule.Never;
            shopMallActiviPublicity.SetActivityPublicitySlideDir(delta.X);
        };
        notices.DragEnd = _ => shopMallActiviPublicity.OnSlideFinish();
    }
}
