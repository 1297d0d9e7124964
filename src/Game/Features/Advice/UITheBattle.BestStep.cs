/*
 * Chooses the one hint on the card and what a click on it does. A friend who could come wins over
 * a step for a hero; with neither, the card is hidden. ShowBestStep decides, and Show fills the
 * card for both cases.
 */
using Harbour.Engine;

namespace Harbour.Game;

// Who is new and has lost is told one thing that helps: the best.
public partial class UITheBattle
{
    /// <summary>So much more than the team has makes chances slim.</summary>
    private const float Slim = 1.2f;

    /// <summary>
    /// For a team of 1000 in all, a level above 1200 is too much. Without a level the answer is
    /// false.
    /// </summary>
    private partial bool IsTooWeak => sceneNode is { } level && level.fighting_capacity > Slim * NextStep.Team.Sum(static hero => hero.fc);

    /// <summary>
    /// Returns false, with the card untouched, unless UI_Setting.IsQuiet; otherwise true, even if
    /// the card ends up hidden.
    /// </summary>
    private partial bool ShowBestStep(SceneObject card)
    {
        if (!UI_Setting.IsQuiet)
            return false;
        var isAlone = sceneNode is { playerCount: 1 };
        var (kind, hero) = isAlone ? NextStep.FindForLead() : NextStep.Find();
        if (hero != null && (IsOfStory && !IsTooWeak || !NextStep.TurnsDefeat(kind, hero)))
            (kind, hero) = (NextStep.Kind.None, null); // what to do otherwise helps more, and that is said above
        // Friends are looked for only in story levels that take more than one player.
        var friend = IsOfStory && !isAlone ? LineUps.CouldCome : null;
        card.Active = friend != null || kind != NextStep.Kind.None;
        if (friend != null)
            Show(card, friend, TI18N.GetLang("BestStepRoom"), string.Format(TI18N.GetLang("BestStepRoomFor"), friend.node?.name()), OpenLevelsCard);
        else if (hero != null)
        {
            Show(card, hero, TI18N.GetLang($"BestStep{kind}"), NextStep.Tell(kind, hero), () =>
            {
                // The battle is left first, as the step starts from the town.
                OnLeaveBtnClick();
                NextStep.GoFromTown(kind, hero);
            });
        }

        return true;
    }

    private static void Show(SceneObject card, HeroData hero, string step, string gain, GUISingleButton.VoidSingleButton go)
    {
        card.Find("Name")!.GetComponent<Label>()!.Text = step;
        card.Find("Hint")!.GetComponent<Label>()!.Text = gain;
        // Without a skin the card keeps the head it had.
        if (hero.heroSkin is { } skin && card.Find("Head")!.GetComponent<Sprite>() is { } head)
            (head.Atlas, head.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
        card.Find("Frame")!.GetComponent<Sprite>()!.SpriteName = GoodsDataOperation.Instance.GetFrameByGrade(hero.grade);
        card.GetComponent<GUISingleButton>()!.onClick = go;
    }
}
