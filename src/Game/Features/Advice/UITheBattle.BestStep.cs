using Harbour.Engine;

namespace Harbour.Game;

// Who is new and has lost is told one thing that helps: the best.
public partial class UITheBattle
{
    private partial bool ShowBestStep(SceneObject card)
    {
        if (!UI_Setting.IsQuiet)
            return false;
        var (kind, hero) = NextStep.Find();
        card.Active = kind != NextStep.Kind.None;
        if (hero == null)
            return true;
        card.Find("Name")!.GetComponent<Label>()!.Text = TI18N.GetLang($"BestStep{kind}");
        card.Find("Hint")!.GetComponent<Label>()!.Text = NextStep.Tell(kind, hero);
        if (hero.heroSkin is { } skin && card.Find("Head")!.GetComponent<Sprite>() is { } head)
            (head.Atlas, head.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
        card.Find("Frame")!.GetComponent<Sprite>()!.SpriteName = GoodsDataOperation.Instance.GetFrameByGrade(hero.grade);
        card.GetComponent<GUISingleButton>()!.onClick = () =>
        {
            OnLeaveBtnClick();
            NextStep.GoFromTown(kind, hero);
        };
        return true;
    }
}
