# Headers that have moved are still found where they were. An include of the old place is to be changed: then the line goes.
set(moved
    state/StateController.h core/StateController.h
    state/IStateProvider.h core/IStateProvider.h
    state/configs/JsonParseHelper.h core/utils/JsonParseHelper.h
    state/configs/IRemoteSettingsProvider.h core/IRemoteSettingsProvider.h
    state/files/PersistentDataProvider.h core/files/PersistentDataProvider.h
    state/files/PersistentDataSerializer.h core/files/PersistentDataSerializer.h
    state/files/PersistentDataFileName.h core/files/PersistentDataFileName.h
    state/files/FileCapture.h core/files/FileCapture.h
    state/files/EncryptionUtils.h core/files/EncryptionUtils.h
    core/analytics/ProgressBranchAnalyticsUtility.h state/progress/ProgressBranchAnalyticsUtility.h
    debug/CheaterInfoProvider.h core/debug/CheaterInfoProvider.h
    debug/ConcentratedDevelopment.h core/debug/ConcentratedDevelopment.h
    debug/DebugLog.h core/debug/DebugLog.h
    debug/IConcentratedDevelopment.h core/debug/IConcentratedDevelopment.h
    meta/progression/DeliveryInfoProvider.h state/progress/DeliveryInfoProvider.h
    meta/progression/HotelUnlockProgressCalculator.h state/progress/HotelUnlockProgressCalculator.h
    meta/progression/IProgressControllerFacade.h state/progress/IProgressControllerFacade.h
    meta/progression/IProgressStrategy.h state/progress/IProgressStrategy.h
    meta/progression/LocationDataProvider.h state/progress/LocationDataProvider.h
    meta/progression/ProgressControllerFacade.h state/progress/ProgressControllerFacade.h
    meta/progression/ProgressControllerFacadeExtension.h state/progress/ProgressControllerFacadeExtension.h
    meta/progression/ProgressStrategy.h state/progress/ProgressStrategy.h
    meta/progression/RegionAndHotelProgressInfo.h state/progress/RegionAndHotelProgressInfo.h
    meta/progression/TestProgress.h state/progress/TestProgress.h
    content/scenes/BundleNotActualHotelPopup.h ui/scenes/BundleNotActualHotelPopup.h
    content/scenes/BundleSceneManager.h ui/scenes/BundleSceneManager.h
    content/scenes/HotelLoader.h ui/scenes/HotelLoader.h
    content/scenes/ILobbyStarter.h ui/scenes/ILobbyStarter.h
    content/scenes/SceneLoader.h ui/scenes/SceneLoader.h
    content/scenes/SceneStateProvider.h ui/scenes/SceneStateProvider.h
    content/scenes/ScenesLoadingController.h ui/scenes/ScenesLoadingController.h
    content/scenes/ScenesStaticData.h ui/scenes/ScenesStaticData.h
    content/scenes/StartMenuBundleController.h ui/scenes/StartMenuBundleController.h
    content/bundles/BundleErrorWindows.h ui/bundles/BundleErrorWindows.h
    content/bundles/BundleErrorViewAgregator.h ui/bundles/BundleErrorViewAgregator.h
    app/CommonStarter.h ui/scenes/CommonStarter.h
    app/DummyCommonStarter.h ui/scenes/DummyCommonStarter.h
    meta/rewards/ItemPicture.h ui/widgets/ItemPicture.h)
while(moved)
    list(POP_FRONT moved before now)
    file(CONFIGURE OUTPUT ${messages}/${before} CONTENT "#include \"${now}\"\n")
endwhile()
