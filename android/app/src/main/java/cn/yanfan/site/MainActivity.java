package cn.yanfan.site;

import android.os.Bundle;
import androidx.activity.EdgeToEdge;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        super.onCreate(savedInstanceState);
        // Up to Android 14, the system's bars would have their own colours instead of the app's.
        EdgeToEdge.enable(this);
    }
}
