namespace Harbour.Pack;

/// <summary>All steps that make the game's pack. The order doesn't matter: each says which ones it needs.</summary>
public static class PackSteps
{
    public static PackStep[] All =>
    [
        new ModelStep(),
        new PlaceStep(),
        new SceneStep(),
        new ControllerStep(),
        new UnitPrefabStep(),
        new SheetStep(),
        new AtlasStep(),
        new NameStep(),
        new UnitPictureStep(),
        new PictureListStep(),
        new EffectStep(),
        new SoundStep(),
        new StageStep(),
        new DoorStep(),
        new ThingStep(),
        new BuildingStep(),
        new TableStep(),
        new TemplateStep(),
        new LanguageStep(),
    ];
}
